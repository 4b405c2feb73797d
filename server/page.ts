import { existsSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import type { IncomingMessage, Server, ServerResponse } from 'node:http'
import { extname, join, relative, resolve } from 'node:path'
import { pipeline } from 'node:stream/promises'
import { mime, type SendOptions, type SendResult, send } from '@fastify/send'
import { clockScript } from './clock'

type Handler = (request: IncomingMessage, response: ServerResponse) => void
type PageOptions = { dev: boolean; dist: string; dataDir: string; web: Server; clockOffsetMs: number }
type PageResponse = Pick<SendResult, 'statusCode' | 'headers' | 'stream'>

/** The build creates compressed copies of all text files. */
const COMPRESSED_FORMATS = [
  { encoding: 'br', ending: '.br' },
  { encoding: 'gzip', ending: '.gz' },
]

/** Short URLs of the policies, which the links in the standalone legal documents use. */
const SHORT_PATHS: Readonly<Record<string, string>> = {
  '/privacy': '/privacy.html',
  '/terms': '/terms.html',
  '/data-deletion': '/data-deletion.html',
  '/no-gambling': '/legal/no-gambling',
}

/**
 * Serves the application's HTML page for all paths of the router. Missing files, which are recognised by their
 * extension, get a 404.
 */
export async function createSiteHandler(options: PageOptions): Promise<Handler> {
  const serve = await pageHandler(options)
  return (request, response) => {
    const redirectPath = SHORT_PATHS[pathOf(request)]
    if (redirectPath) response.writeHead(302, { location: redirectPath }).end()
    else serve(request, response)
  }
}

/**
 * The files that Vite must not serve in development. Vite serves all other files in the project folder, which usually
 * contains the players' data and the secret keys. The list replaces Vite's default list, so it also contains the
 * entries of that list.
 */
export const secretFiles = (dataDir: string) => [
  `${resolve(dataDir).replaceAll('\\', '/')}/**`,
  ...['.env', '.env.*', '*.{crt,pem,key,p12,pfx,cer,der}', '.npmrc', '.yarnrc.yml', '**/.git/**', '**/.data/**'],
]

async function pageHandler({ dev, dist, dataDir, web, clockOffsetMs }: PageOptions): Promise<Handler> {
  if (dev) {
    const { createServer } = await import('vite')
    const vite = await createServer({
      server: { middlewareMode: true, ws: { server: web }, fs: { deny: secretFiles(dataDir) } },
      plugins: clockOffsetMs ? [{ name: 'clock', transformIndexHtml: () => [clockTag(clockOffsetMs)] }] : [],
    })
    vite.watcher.on('change', (path) => {
      const file = relative('.', path).replaceAll('\\', '/')
      if (/^(src\/engine|server)\//.test(file) && !file.includes('.test.'))
        console.log(`${file} has changed. The servers use it after a restart.`)
    })
    return (request, response) => {
      // Vite would return the page instead of a 404 for a missing sound or app package.
      if (/^\/(audio|icons)\/|\.apk$/.test(pathOf(request))) sendResponse(response, sendFile('public', request))
      else vite.middlewares(request, response)
    }
  }
  return (request, response) => {
    const isFile = extname(pathOf(request)) !== ''
    if (request.method !== 'GET' && request.method !== 'HEAD') response.writeHead(405).end()
    else if (clockOffsetMs && !isFile) void sendPageWithClock(dist, clockOffsetMs, response)
    else sendResponse(response, isFile ? sendFile(dist, request) : sendPage(dist, request))
  }
}

const pathOf = ({ url = '/' }: IncomingMessage) => url.split(/[?#]/, 1)[0]

/**
 * Sends the HTML file of a path. Shared pages have a file of their own, with the title and the picture that messengers
 * show for a link; all other pages of a game have the same one. On the domain of Kestani 29, "/" is the landing page of
 * that game.
 */
function sendPage(dist: string, request: IncomingMessage): Promise<PageResponse> {
  const path = pathOf(request)
  const isKestaniHome = path === '/' && request.headers.host === process.env.VITE_KESTANI_HOST
  const page = isKestaniHome ? '/kestani29' : path.replace(/^\/(r|private-room)\/.*/, '/r').replace(/\/$/, '/index')
  const gamePage = page.replace(/^\/(kestani29|zoze)\/.*/, '/$1')
  const file = [page, gamePage].find((name) => /^[\w/-]+$/.test(name) && existsSync(join(dist, `${name}.html`)))
  return sendFile(dist, request, `${file ?? '/index'}.html`)
}

async function sendFile(root: string, request: IncomingMessage, path = pathOf(request)): Promise<PageResponse> {
  const isImmutable = path.startsWith('/assets/')
  const options: SendOptions = { root, index: false, dotfiles: 'ignore', cacheControl: false }
  const headers = { 'Cache-Control': isImmutable ? 'public, max-age=31536000, immutable' : 'no-cache' }
  const type = mime.getType(path) ?? ''
  const isText = /text|javascript|json|svg/.test(type)
  const accepted = isText ? String(request.headers['accept-encoding'] ?? '') : ''
  for (const { encoding, ending } of COMPRESSED_FORMATS.filter((format) => accepted.includes(format.encoding))) {
    const compressedFile = await send(request, path + ending, options)
    if (compressedFile.type !== 'file') continue
    const contentHeaders = { 'Content-Type': `${type}; charset=utf-8`, 'Content-Encoding': encoding }
    return {
      ...compressedFile,
      headers: {
        ...compressedFile.headers,
        ...headers,
        Vary: 'Accept-Encoding',
        ...(compressedFile.statusCode !== 304 && contentHeaders),
      },
    }
  }
  const sentFile = await send(request, path, options)
  if (sentFile.type !== 'file')
    return isPageRequest(request) ? await sendMissingPage(request, options, sentFile) : sentFile
  return { ...sentFile, headers: { ...sentFile.headers, ...headers, ...(isText && { Vary: 'Accept-Encoding' }) } }
}

const isPageRequest = ({ headers }: IncomingMessage) => headers.accept?.includes('text/html') === true

/** Returns an error page to a browser that follows a link to a missing file. */
async function sendMissingPage(
  request: IncomingMessage,
  options: SendOptions,
  fallback: PageResponse,
): Promise<PageResponse> {
  const page = await send(request, '/404.html', options)
  return page.type === 'file' && page.statusCode === 200 ? { ...page, statusCode: 404 } : fallback
}

/**
 * Sends the response. Errors only close the connection, because the client may disconnect, or a new build may delete
 * the file, while the file is being sent.
 */
function sendResponse(response: ServerResponse, sending: Promise<PageResponse>): void {
  sending
    .then(({ statusCode, headers, stream }) => pipeline(stream, response.writeHead(statusCode, headers)))
    .catch(() => response.destroy())
}

const clockTag = (offsetMs: number) => ({
  tag: 'script',
  children: clockScript(offsetMs),
  injectTo: 'head-prepend' as const,
})

async function sendPageWithClock(dist: string, offsetMs: number, response: ServerResponse): Promise<void> {
  const page = await readFile(join(dist, 'index.html'), 'utf8').catch(() => '')
  response.writeHead(page ? 200 : 404, { 'content-type': 'text/html; charset=utf-8', 'cache-control': 'no-store' })
  response.end(page.replace('<head>', () => `<head><script>${clockScript(offsetMs)}</script>`))
}
