import { createServer } from 'vite'
import { root, startSandbox } from './sandbox'

const sandbox = await startSandbox('.sandbox')
process.env.VITE_API_URL = `${sandbox.url}/api`
const application = await createServer({ root, logLevel: 'warn', clearScreen: false })
await application.listen()

console.log(`
  Tornavo   ${application.resolvedUrls?.local[0]}
  Log in    taller / taller123
  Ctrl+C stops it; what you change is kept in .sandbox/
`)

async function stop() {
  await Promise.all([application.close(), sandbox.stop()])
  process.exit()
}
for (const signal of ['SIGINT', 'SIGTERM'] as const) process.once(signal, () => void stop())
void sandbox.ended.then(() => {
  console.error('The sandbox has ended')
  process.exit(1)
})
