import { mkdir, readFile, rm, writeFile } from 'node:fs/promises'
import path from 'node:path'
import type { FastifyInstance } from 'fastify'
import { callerOf, tokenOf } from './access'
import { Refusal, type World } from './world'

const CONTAINER = '/api/containers/dorurezizuzoruzado'

/** The stored files: in a folder, or in memory. */
export interface Files {
  read: (name: string) => Promise<Buffer | undefined>
  write: (name: string, content: Buffer) => Promise<void>
  remove: (name: string) => Promise<void>
}

export function filesInMemory(): Files {
  const all = new Map<string, Buffer>()
  return {
    read: async (name) => all.get(name),
    write: async (name, content) => void all.set(name, content),
    remove: async (name) => void all.delete(name),
  }
}

export async function filesInFolder(folder: string): Promise<Files> {
  await mkdir(folder, { recursive: true })
  const at = (name: string) => path.join(folder, encodeURIComponent(name))
  return {
    read: (name) => readFile(at(name)).catch(() => undefined),
    write: (name, content) => writeFile(at(name), content),
    remove: (name) => rm(at(name), { force: true }),
  }
}

const signatures: [RegExp, string][] = [
  [/^\x89PNG/, 'image/png'],
  [/^\xff\xd8\xff/, 'image/jpeg'],
  [/^GIF8/, 'image/gif'],
  [/^BM/, 'image/bmp'],
  [/^RIFF.{4}WEBP/s, 'image/webp'],
  [/^RIFF.{4}AVI/s, 'video/x-msvideo'],
  [/^RIFF.{4}WAVE/s, 'audio/wav'],
  [/^.{4}ftypqt/s, 'video/quicktime'],
  [/^.{4}ftyp/s, 'video/mp4'],
  [/^\x1aE\xdf\xa3/, 'video/webm'],
  [/^\0\0\x01\xba/, 'video/mpeg'],
  [/^%PDF/, 'application/pdf'],
  [/^PK\x03\x04/, 'application/zip'],
]

/** Names often lack an extension, so the content itself tells what it is. */
function mediaType(content: Buffer): string {
  const start = content.toString('latin1', 0, 12)
  const known = signatures.find(([signature]) => signature.test(start))
  if (known) return known[1]
  if (/^\s*(<\?xml[^>]*>\s*)?<svg/i.test(content.toString('utf8', 0, 300))) return 'image/svg+xml'
  return content.subarray(0, 512).includes(0) ? 'application/octet-stream' : 'text/plain; charset=utf-8'
}

function checked(name: string): string {
  if (!name || name.includes('/') || name.includes('\\') || name.includes('..'))
    throw new Refusal(400, 'Not a file name')
  return name
}

export function addFiles(app: FastifyInstance, world: World, files: Files) {
  app.post(`${CONTAINER}/upload`, async (request) => {
    for await (const part of request.parts({ preservePath: true })) {
      if (part.type !== 'file') continue
      // Read in any case: the rest of the form comes after it.
      const content = await part.toBuffer()
      if (part.fieldname === 'file') await files.write(checked(part.filename), content)
    }
    return { success: true }
  })
  app.get<{ Params: { name: string } }>(`${CONTAINER}/download/:name`, async (request, reply) => {
    const content = await files.read(checked(request.params.name))
    if (!content) throw new Refusal(404, 'No such file')
    // A stored file is somebody else's text: shown as a page it could act for the account that opens it.
    const page = /^\s*<(!doctype|html|script|body|head)/i.test(content.toString('utf8', 0, 300))
    const type = page ? 'application/octet-stream' : mediaType(content)
    if (page) reply.header('content-disposition', 'attachment')
    return reply
      .header('x-content-type-options', 'nosniff')
      .header('content-security-policy', "script-src 'none'")
      .type(type)
      .send(content)
  })
  app.delete<{ Params: { name: string } }>(`${CONTAINER}/files/:name`, async (request) => {
    if (!callerOf(world, tokenOf(request))) throw new Refusal(401, 'Authorization Required')
    await files.remove(checked(request.params.name))
    return { success: true }
  })
}
