import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { createInterface } from 'node:readline'
import { fileURLToPath } from 'node:url'

export const root = fileURLToPath(new URL('..', import.meta.url))

/** Starts a sandbox of its own on a free port. Without a folder its data end with it. */
export async function startSandbox(folder?: string) {
  const data = folder ? ['--data', folder] : []
  const child = spawn(process.execPath, ['--import', 'tsx', 'sandbox/main.ts', '--port', '0', ...data], {
    cwd: root,
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  process.once('exit', () => child.kill())
  const ended = once(child, 'exit')
  const url = await new Promise<string>((ready, failed) => {
    createInterface(child.stdout).on('line', (line) => {
      if (line.startsWith('sandbox ')) ready(line.slice('sandbox '.length))
    })
    void ended.then(() => failed(new Error('The sandbox did not start')))
  })
  const stop = () => {
    child.kill()
    return ended
  }
  return { url, ended, stop }
}
