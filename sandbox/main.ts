import { existsSync } from 'node:fs'
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises'
import path from 'node:path'
import { parseArgs } from 'node:util'
import { reset } from './controls'
import { filesInFolder, filesInMemory } from './files'
import { createServer } from './server'
import { DEMO, World, type Saved } from './world'

const { values } = parseArgs({ options: { port: { type: 'string', default: '0' }, data: { type: 'string' } } })
const world = new World()
const files = values.data ? await filesInFolder(path.join(values.data, 'files')) : filesInMemory()

if (values.data) {
  await mkdir(values.data, { recursive: true })
  const file = path.join(values.data, 'records.json')
  if (existsSync(file)) world.load(JSON.parse(await readFile(file, 'utf8')) as Saved)
  else await reset(world, files)
  let waiting: NodeJS.Timeout | undefined
  let saving = Promise.resolve()
  const write = async () => {
    await writeFile(`${file}.new`, JSON.stringify(world))
    await rename(`${file}.new`, file)
  }
  const save = () => {
    clearTimeout(waiting)
    waiting = undefined
    return (saving = saving.then(write))
  }
  world.onChange = () => {
    waiting ??= setTimeout(save, 200)
  }
  world.onChange()
  // Ctrl+C brings both signals, and two writes at once would spoil the file.
  for (const signal of ['SIGINT', 'SIGTERM'] as const)
    process.once(signal, () => void save().finally(() => process.exit()))
} else await reset(world, files)

if (world.demo < DEMO)
  console.error(`The demo workshop in ${values.data}/ is of an older version. Delete that folder to begin again.`)

const app = await createServer(world, files)
console.log(`sandbox ${await app.listen({ port: Number(values.port), host: '127.0.0.1' })}`)
