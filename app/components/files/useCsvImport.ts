import { ref } from 'vue'
import { isUnanswered, useAction } from '@/core/screen/action'
import { guardWork } from '@/core/screen/unsaved'
import { ask } from '@/core/screen/questions'
import { useUploads } from './useUploads'

export interface CsvImport {
  /** The name that the account's last file is stored under: the next one takes its place. */
  stored?: string
  /** Notes on the account which file to import. */
  record: (name: string, file: File) => Promise<unknown>
  /** Has the server add the rows of that file to what there is. */
  read: () => Promise<unknown>
  done: string
}

/** A file of records: stored, noted on the account, then read by the server, each only once the one before is done. */
export function useCsvImport({ stored, record, read, done }: CsvImport) {
  const uploads = useUploads({
    types: ['csv', 'vnd.ms-excel'],
    bytes: 13_631_488,
    limit: 1,
    ...(stored && { name: () => stored }),
    tooHeavy: { text: 'Archivos no mayores a 13MB' },
  })
  const isUploaded = ref(false)
  const { run: send, busy: sending } = useAction(async () => {
    const [name] = await uploads.send()
    await record(name!, uploads.queue[0]!.file)
    isUploaded.value = true
  })

  const isImported = ref(false)
  /** Nobody knows whether the last try has added the rows: another would add them twice. */
  let isDoubtful = false
  const { run, busy: importing } = useAction(
    async () => {
      try {
        await read()
      } catch (error) {
        isDoubtful ||= isUnanswered(error)
        throw error
      }
      isImported.value = true
    },
    { done, failed: () => (isDoubtful ? 'App.Import.DOUBTFUL' : 'Common.DEFAULT_ERROR_MSG') },
  )
  async function importFile() {
    const text = isDoubtful ? 'App.Import.DOUBTFUL' : 'App.Import.SAME_FILE'
    const isSure = isUploaded.value && !isDoubtful
    if (isSure || (await ask({ text, icon: 'warning', yes: 'App.Import.AGAIN' }))) await run()
  }

  guardWork(() => uploads.queue.length > 0 && !isImported.value)
  return { uploads, isUploaded, isImported, send, sending, importFile, importing }
}
