import { ref } from 'vue'
import { isUnanswered, useAction } from '@/core/screen/action'
import { guardWork } from '@/core/screen/unsaved'
import { ask } from '@/core/screen/questions'
import { toast } from '@/core/screen/toasts'
import { t } from '@/core/text/language'
import { readCsv } from './csv'
import { useUploads, type Notice } from './useUploads'

export interface CsvImport {
  /** What the template has in its first line. The server may know others. */
  columns: string[]
  /** The name that the account's last file is stored under: the next one takes its place. */
  stored?: string
  /** That file waits to be read. */
  waiting?: boolean
  wrongType?: Notice
  tooHeavy?: Notice
  /** Notes on the account which file to import. */
  record: (name: string, file: File) => Promise<unknown>
  /** Has the server add the rows of that file to what there is. */
  read: () => Promise<unknown>
  /** Whether the server has read that file, if it keeps a note of it. */
  isRead?: () => Promise<boolean>
  done: string
  failed?: string
}

/** A file of records: stored, noted on the account, then read by the server, each only once the one before is done. */
export function useCsvImport(settings: CsvImport) {
  const {
    columns,
    stored,
    waiting = false,
    wrongType,
    record,
    read,
    isRead,
    done,
    failed = 'Common.DEFAULT_ERROR_MSG',
  } = settings
  const isUploaded = ref(waiting)
  const uploads = useUploads({
    types: ['csv', 'vnd.ms-excel'],
    bytes: 13_631_488,
    single: true,
    // What is imported must be what is shown.
    limit: () => (isUploaded.value ? 0 : Infinity),
    ...(stored && { name: () => stored }),
    wrongType,
    tooHeavy: settings.tooHeavy ?? { text: 'Archivos no mayores a 13MB' },
  })
  const { run: send, busy: sending } = useAction(async () => {
    const item = uploads.queue[0]!
    const { text, isNamed } = readCsv(await item.file.arrayBuffer(), columns)
    const other = `${t('App.Import.OTHER_HEADING')}\n\n${columns.join(', ')}`
    if (!isNamed && !(await ask({ title: item.file.name, text: other, icon: 'warning', yes: 'App.Import.SEND' })))
      return
    item.file = new File([text], item.file.name, { type: item.file.type })
    const [name] = await uploads.send()
    await record(name!, uploads.queue[0]!.file)
    isUploaded.value = true
  })

  const isImported = ref(false)
  /** Nobody knows whether the last try has added the rows: another would add them twice. */
  let isDoubtful = false
  async function maySend(isAdded = false) {
    if (isUploaded.value && !isDoubtful && !isAdded) return true
    const text = isDoubtful ? 'App.Import.DOUBTFUL' : 'App.Import.SAME_FILE'
    return ask({ text, icon: 'warning', yes: 'App.Import.AGAIN' })
  }
  const { run: importFile, busy: importing } = useAction(
    async () => {
      const isAdded = await isRead?.()
      // The last try has come in, only its answer has not.
      if (!(isDoubtful && isAdded)) {
        if (!(await maySend(isAdded))) return
        try {
          await read()
        } catch (error) {
          isDoubtful ||= isUnanswered(error)
          throw error
        }
      }
      isImported.value = true
      toast(done, { title: 'Common.READY' })
    },
    { failed: () => (isDoubtful ? 'App.Import.DOUBTFUL' : failed) },
  )

  guardWork(() => uploads.queue.length > 0 && !isImported.value)
  return { uploads, isUploaded, isImported, send, sending, importFile, importing }
}
