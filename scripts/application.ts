import { preview } from 'vite'
import { root, startSandbox } from './sandbox'

/** What README names, with the address of the videos: the build must work under it. */
const policy =
  "default-src 'self'; style-src 'self'; style-src-attr 'unsafe-inline'; img-src 'self' data: blob:; frame-src https://tornavo.example"

/** Serves a production build, that of the folder DIST unless told otherwise, with a sandbox under the same address. */
export async function startApplication(outDir = process.env.DIST) {
  const sandbox = await startSandbox()
  const server = await preview({
    root,
    logLevel: 'warn',
    build: { outDir },
    preview: {
      port: 0,
      headers: { 'content-security-policy': policy },
      proxy: { '/api': sandbox.url, '/sandbox': sandbox.url, '/socket.io': { target: sandbox.url, ws: true } },
    },
  })
  const stop = () => Promise.all([server.close(), sandbox.stop()])
  return { url: server.resolvedUrls!.local[0]!, stop }
}
