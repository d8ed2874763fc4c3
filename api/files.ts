import { currentToken, getUrlBase, queryText, refuse, send, usePatience } from './http'

/** One store for all accounts: a file is known by the name it was uploaded under. */
const container = '/containers/dorurezizuzoruzado'

export const fileUrl = (name: string) => `${getUrlBase()}${container}/download/${encodeURIComponent(name)}`

/** After a file was replaced under its name: forgets the one that the browser has kept, and gives an address for the new one. */
export async function renewFile(name: string): Promise<string> {
  await fetch(fileUrl(name), { cache: 'reload', mode: 'no-cors' }).catch(() => undefined)
  return `${fileUrl(name)}?at=${Date.now()}`
}

interface UploadOptions {
  /** The login's own unless given; `null` sends none. */
  token?: string | null
  /** Hears the part that has arrived, from 0 to 1. */
  onProgress?: (done: number) => void
}

/** Stores a file, in place of an older one of that name. */
export function upload(file: Blob, name: string, { token = currentToken(), onProgress }: UploadOptions = {}) {
  const form = new FormData()
  // The server expects this field with every file.
  form.append('key', 'value')
  form.append('file', file, name)
  return new Promise<void>((resolve, reject) => {
    // fetch tells nothing of an upload's progress.
    const request = new XMLHttpRequest()
    request.open('POST', `${getUrlBase()}${container}/upload${queryText({ access_token: token })}`)
    // However long it takes, as long as the file goes on leaving.
    const patience = usePatience(() => request.abort())
    request.upload.onprogress = ({ loaded, total }) => {
      patience.renew()
      onProgress?.(loaded / total)
    }
    request.onloadend = () => {
      patience.end()
      if (request.status >= 200 && request.status < 300) resolve()
      else reject(refuse(request.status))
    }
    request.send(form)
  })
}

export async function removeFile(name: string) {
  await send({ method: 'DELETE', path: `${container}/files/${encodeURIComponent(name)}` })
}
