import { preview } from 'vite'
import { root, startSandbox } from './sandbox'

/** Serves the production build, of the folder DIST if that is set, with a sandbox of its own under one address. */
export async function startApplication() {
  const sandbox = await startSandbox()
  const server = await preview({
    root,
    logLevel: 'warn',
    build: { outDir: process.env.DIST },
    preview: {
      port: 0,
      proxy: { '/api': sandbox.url, '/sandbox': sandbox.url, '/socket.io': { target: sandbox.url, ws: true } },
    },
  })
  const stop = () => Promise.all([server.close(), sandbox.stop()])
  return { url: server.resolvedUrls!.local[0]!, stop }
}
