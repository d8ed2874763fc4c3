import { preview } from 'vite'
import { root, startSandbox } from './sandbox'

/** Serves a production build, that of the folder DIST unless told otherwise, with a sandbox under the same address. */
export async function startApplication(outDir = process.env.DIST) {
  const sandbox = await startSandbox()
  const server = await preview({
    root,
    logLevel: 'warn',
    build: { outDir },
    preview: {
      port: 0,
      proxy: { '/api': sandbox.url, '/sandbox': sandbox.url, '/socket.io': { target: sandbox.url, ws: true } },
    },
  })
  const stop = () => Promise.all([server.close(), sandbox.stop()])
  return { url: server.resolvedUrls!.local[0]!, stop }
}
