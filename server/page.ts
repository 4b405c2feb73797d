import { createReadStream } from 'node:fs'
import { readFile, stat } from 'node:fs/promises'
import type { IncomingMessage, Server, ServerResponse } from 'node:http'
import { extname, join, normalize } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'

type Handler = (request: IncomingMessage, response: ServerResponse) => void

const TYPES: Record<string, string> = {
  '.css': 'text/css; charset=utf-8',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.m4a': 'audio/mp4',
  '.mp3': 'audio/mpeg',
  '.ogg': 'audio/ogg',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.txt': 'text/plain; charset=utf-8',
  '.wav': 'audio/wav',
  '.webmanifest': 'application/manifest+json',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
}

/** A path of the router is answered with the page; a missing file (it has an extension) is a plain 404. */
export async function servePage(options: { dev: boolean; dist: string; web: Server }): Promise<Handler> {
  if (options.dev) {
    const { createServer } = await import('vite')
    const vite = await createServer({
      server: { middlewareMode: true, ws: { server: options.web }, hmr: { server: options.web } },
    })
    return (request, response) => {
      const path = safePath(request.url ?? '/') ?? ''
      if (/^\/(audio|icons)\//.test(path)) return send(join('public', path), request, response)
      vite.middlewares(request, response)
    }
  }
  return (request, response) => {
    const path = safePath(request.url ?? '/')
    if (path === undefined) return void refuse(response, 400)
    if (request.method !== 'GET' && request.method !== 'HEAD') return void refuse(response, 405)
    send(join(options.dist, extname(path) ? path : 'index.html'), request, response)
  }
}

function safePath(url: string): string | undefined {
  try {
    const path = normalize(decodeURIComponent(new URL(url, 'http://localhost').pathname))
    return path.includes('\0') || path.startsWith('..') ? undefined : path
  } catch {
    return undefined
  }
}

function refuse(response: ServerResponse, status: number) {
  response.writeHead(status, { 'content-type': 'text/plain' }).end(status === 404 ? 'Not found' : 'Refused')
}

const COMPRESS = {
  br: (content: Buffer) => promisify(brotliCompress)(content, { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } }),
  gzip: promisify<Buffer, Buffer>(gzip),
}
/** Built files do not change while the server runs, so each is compressed once. */
const compressed = new Map<string, Promise<Buffer>>()

/** The build has packed code and styles as small as they go, which takes longer than a visitor should wait. */
async function compress(file: string, encoding: keyof typeof COMPRESS): Promise<Buffer> {
  const packed = encoding === 'br' && (await readFile(`${file}.br`).catch(() => undefined))
  return packed || COMPRESS[encoding](await readFile(file))
}

/** A new build may take a file away while it is being read. */
function send(file: string, request: IncomingMessage, response: ServerResponse) {
  sendFile(file, request, response).catch(() => response.destroy())
}

async function sendFile(file: string, request: IncomingMessage, response: ServerResponse) {
  const found = await stat(file).catch(() => undefined)
  if (!found?.isFile()) return refuse(response, 404)
  const type = TYPES[extname(file)] ?? 'application/octet-stream'
  const headers = {
    'content-type': type,
    'cache-control': file.includes('/assets/') ? 'public, max-age=31536000, immutable' : 'no-cache',
  }
  const accepted = request.headers['accept-encoding'] ?? ''
  const encoding = (['br', 'gzip'] as const).find((name) => accepted.includes(name))
  if (/text|json|svg/.test(type) && encoding) {
    const key = `${encoding} ${file} ${found.mtimeMs}`
    if (!compressed.has(key)) compressed.set(key, compress(file, encoding))
    const content = await compressed.get(key)
    response.writeHead(200, {
      ...headers,
      'content-encoding': encoding,
      vary: 'accept-encoding',
      'content-length': content?.length,
    })
    return void response.end(request.method === 'HEAD' ? undefined : content)
  }
  response.writeHead(200, { ...headers, 'content-length': found.size })
  if (request.method === 'HEAD') response.end()
  else
    createReadStream(file)
      .on('error', () => response.destroy())
      .pipe(response)
}
