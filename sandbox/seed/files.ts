import { readdirSync, readFileSync } from 'node:fs'
import path from 'node:path'
import type { Files } from '../files'
import { pdf } from '../pdf'

const folder = path.join(import.meta.dirname, 'files')

/** The files that the demo records name. Like those of the screens, they are stored without an extension. */
const samples: [string, Buffer][] = [
  ...readdirSync(folder).map((file): [string, Buffer] => [
    path.parse(file).name,
    readFileSync(path.join(folder, file)),
  ]),
  ['poliza-garantia', pdf(['Póliza de garantía', 'Balatas delanteras: 90 días o 5,000 km'])],
  ['lista-de-precios', pdf(['Refaccionaria Hidalgo', 'Lista de precios'])],
]

export async function storeSamples(files: Files) {
  for (const [name, content] of samples) await files.write(name, content)
}
