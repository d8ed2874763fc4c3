import { once } from 'node:events'
import { createServer } from 'vite'
import { root, startSandbox } from './sandbox'

const sandbox = await startSandbox('.sandbox')
process.env.VITE_API_URL = `${sandbox.url}/api`
const application = await createServer({
  root,
  logLevel: 'warn',
  clearScreen: false,
  server: { proxy: { '/sandbox': sandbox.url } },
})
await application.listen()

console.log(`
  Tornavo   ${application.resolvedUrls?.local[0]}
  Log in    taller / taller123

  Ctrl+C stops it. What you change is kept in .sandbox/
`)

await Promise.race([once(process, 'SIGINT'), once(process, 'SIGTERM'), sandbox.ended])
const [[code]] = await Promise.all([sandbox.stop(), application.close()])
process.exit(code ?? 0)
