import { computed, reactive, toValue, type MaybeRefOrGetter } from 'vue'
import { uid } from 'quasar'
import { upload } from '@api/files'
import { choose } from '@/core/screen/questions'

interface Notice {
  title?: string
  text: string
}

export interface UploadRules {
  /** What may stand after the "/" of a media type. */
  types: string[]
  bytes: number
  /** Files beyond it are left out without a word. */
  limit?: MaybeRefOrGetter<number>
  /** The name a file is stored under; a random one unless given. */
  name?: (file: File) => string
  /** Alerts for refused files. Without one they are left out silently. */
  wrongType?: Notice
  tooHeavy?: Notice
  /** `null` where nobody is logged in. */
  token?: null
  /** Files that travel side by side. */
  atOnce?: number
}

interface QueuedFile {
  file: File
  /** The name it is stored under. */
  name: string
  /** The part that has arrived, from 0 to 1. */
  sent: number
  state: 'waiting' | 'sending' | 'stored' | 'refused'
}

export type Uploads = ReturnType<typeof useUploads>

/**
 * Files chosen on a screen that its save sends and records: `order.images = await photos.send()`, then
 * `photos.clear()` once the record is saved.
 */
export function useUploads(rules: UploadRules) {
  const { types, bytes, limit = Infinity, name = () => uid(), wrongType, tooHeavy, token, atOnce = 4 } = rules
  const queue = reactive<QueuedFile[]>([])
  const progress = computed(() => queue.reduce((sum, { sent }) => sum + sent, 0) / queue.length || 0)

  /** Takes a file as it is, such as a photo just made with the phone. */
  function put(file: File) {
    queue.push({ file, name: name(file), sent: 0, state: 'waiting' })
  }

  async function add(files: File[]) {
    const refused = new Set<Notice | undefined>()
    for (const file of files) {
      if (queue.length >= toValue(limit)) break
      if (!types.includes(file.type.split('/').pop()!)) refused.add(wrongType)
      else if (file.size > bytes) refused.add(tooHeavy)
      else put(file)
    }
    for (const notice of refused) if (notice) await choose({ ...notice, icon: 'error', buttons: { ok: 'Ok' } })
  }

  function remove(item: QueuedFile) {
    queue.splice(queue.indexOf(item), 1)
  }
  const clear = () => queue.splice(0)

  async function store(item: QueuedFile) {
    item.state = 'sending'
    try {
      await upload(item.file, item.name, { token, onProgress: (part) => (item.sent = part) })
      item.state = 'stored'
    } catch (error) {
      item.state = 'refused'
      item.sent = 0
      throw error
    }
  }

  async function sendAll(): Promise<string[]> {
    for (const item of queue) if (item.state === 'refused') item.state = 'waiting'
    const failures: unknown[] = []
    const next = () => queue.find(({ state }) => state === 'waiting')
    async function lane() {
      for (let item = next(); item; item = next()) await store(item).catch((error: unknown) => failures.push(error))
    }
    await Promise.all(Array.from({ length: atOnce }, lane))
    if (failures.length) throw failures[0]
    return queue.map((item) => item.name)
  }

  let sending: Promise<string[]> | undefined
  /**
   * Gives the stored names in the order of the queue, or fails if a file was refused. What has arrived is not sent
   * again, so that the same save can be repeated.
   */
  const send = () => (sending ??= sendAll().finally(() => (sending = undefined)))

  return { queue, progress, put, add, remove, clear, send }
}
