import { execFileSync } from 'node:child_process'
import { createHash, X509Certificate } from 'node:crypto'
import { once } from 'node:events'
import { existsSync, mkdtempSync, readFileSync, rmSync, statSync } from 'node:fs'
import { createSecureServer, type Http2ServerRequest, type Http2ServerResponse } from 'node:http2'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { extname, join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, gzipSync } from 'node:zlib'

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
}
const compress = promisify(brotliCompress)

function certificate() {
  const folder = mkdtempSync(join(tmpdir(), 'tornavo-'))
  const [keyFile, certFile] = [join(folder, 'key.pem'), join(folder, 'cert.pem')] as const
  const made = ['-x509', '-newkey', 'rsa:2048', '-nodes', '-days', '2', '-keyout', keyFile, '-out', certFile]
  execFileSync('openssl', ['req', ...made, '-subj', '/CN=localhost'], { stdio: 'ignore' })
  const files = { key: readFileSync(keyFile), cert: readFileSync(certFile) }
  rmSync(folder, { recursive: true })
  return files
}

async function pass(request: Http2ServerRequest, response: Http2ServerResponse, host: string) {
  const answer = await fetch(host + request.url, { headers: { authorization: request.headers.authorization ?? '' } })
  const headers = { 'content-type': answer.headers.get('content-type') ?? '', 'content-encoding': 'gzip' }
  response.writeHead(answer.status, headers).end(gzipSync(await answer.arrayBuffer()))
}

/**
 * Serves a folder as a good host would: HTTP/2, compressed, hashed files kept by the browser. What is asked of the
 * server's interface goes on to `host`.
 */
export async function serve(folder: string, host: string) {
  const tls = certificate()
  const packed = new Map<string, Promise<Buffer>>()
  const server = createSecureServer(tls, async (request, response) => {
    if (request.url.startsWith('/api/')) return pass(request, response, host)
    const path = new URL(request.url, 'https://localhost').pathname
    const file = join(folder, path === '/' ? 'index.html' : path)
    if (!existsSync(file) || !statSync(file).isFile()) return void response.writeHead(404).end()
    const type = types[extname(file)]
    const body = packed.get(file) ?? (type ? compress(readFileSync(file)) : Promise.resolve(readFileSync(file)))
    packed.set(file, body)
    response.writeHead(200, {
      'content-type': type ?? 'application/octet-stream',
      'cache-control': path === '/' ? 'no-cache' : 'public, max-age=31536000, immutable',
      ...(type && { 'content-encoding': 'br' }),
    })
    response.end(await body)
  })
  await once(server.listen(0, 'localhost'), 'listening')
  const key = new X509Certificate(tls.cert).publicKey.export({ type: 'spki', format: 'der' })
  return {
    url: `https://localhost:${(server.address() as AddressInfo).port}/`,
    /** What makes a browser accept the certificate. */
    trust: `--ignore-certificate-errors-spki-list=${createHash('sha256').update(key).digest('base64')}`,
    stop: () => server.close(),
  }
}
