import { execFileSync } from 'node:child_process'
import type { Plugin } from 'vite'
import { standaloneDocuments } from '../../src/site/legal/standaloneDocuments.ts'
import { qrCodePng } from './qrCodePng.ts'
import { siteOrigin } from './siteOrigin.ts'

/** Environment variables, including those from .env.local. `.env.example` lists all of them. */
export type Settings = Record<string, string | undefined>

function buildInfo(): string {
  let sha = 'unknown'
  try {
    sha = execFileSync('git', ['rev-parse', '--short', 'HEAD'], { encoding: 'utf8', stdio: 'pipe' }).trim()
  } catch {
    // Exported source code has no git history.
  }
  return JSON.stringify({ builtAtLocal: new Date().toLocaleString('en-GB'), sha })
}

/**
 * Creates the QR code for installing the app. It leads to the install page or the website; for games in a home network,
 * to this machine.
 */
const installQrCode = (settings: Settings): Buffer =>
  qrCodePng(settings.VITE_INSTALL_PAGE || `${siteOrigin(settings)}/`)

type SiteFile = { name: string; type: string; content: string | Buffer }

/** Adds generated files to the build, including the legal documents that app stores and search engines read. */
export function siteFiles(settings: Settings): Plugin {
  const makeFiles = (): SiteFile[] => [
    { name: 'build-info.json', type: 'application/json', content: buildInfo() },
    { name: 'getapp-qr.png', type: 'image/png', content: installQrCode(settings) },
    ...standaloneDocuments(settings.VITE_SUPPORT_MAIL || 'support@velmora304.example').map(([name, content]) => ({
      name,
      type: 'text/html; charset=utf-8',
      content,
    })),
  ]
  return {
    name: 'files-beside',
    generateBundle() {
      for (const { name, content } of makeFiles()) this.emitFile({ type: 'asset', fileName: name, source: content })
    },
    configureServer(server) {
      for (const { name, type, content } of makeFiles())
        server.middlewares.use(`/${name}`, (_request, response) => {
          response.setHeader('content-type', type)
          response.end(content)
        })
    },
  }
}
