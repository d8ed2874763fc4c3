import { computed, ref } from 'vue'
import { Company, type Status } from '@api/models/accounts'
import { isOfOrders, readStatusList } from '@/core/account/statusList'
import { useAction } from '@/core/screen/action'
import { deepCopy, isSame } from '@/core/screen/draft'
import { ask } from '@/core/screen/questions'
import { toast } from '@/core/screen/toasts'
import { guardWork } from '@/core/screen/unsaved'
import { t } from '@/core/text/language'
import { useProfile } from '../useProfile'
import { mergeEntries, newEntry, storedForm, type DraftEntry } from './entries'

/** The statuses of orders: their names, their places and which are offered. */
export function useStatusList() {
  const { load, take } = useProfile()
  const stored = computed(() => load.data!.statusList?.find(isOfOrders)?.statusList ?? [])
  const show = (list: Status) =>
    take({ statusList: [list, ...(load.data!.statusList ?? []).filter((other) => !isOfOrders(other))] })

  const editing = ref(false)
  const entries = ref<DraftEntry[]>([])
  const changed = computed(() => editing.value && !isSame(storedForm(entries.value), storedForm(stored.value)))
  guardWork(() => changed.value)

  const { run: edit, busy: opening } = useAction(
    async () => {
      // The board of orders changes it too.
      show(await readStatusList())
      entries.value = deepCopy(stored.value)
      editing.value = true
    },
    { failed: 'App.NOT_READ' },
  )

  const cancel = () => (editing.value = false)

  function add() {
    entries.value.push(newEntry(entries.value))
  }
  const remove = (entry: DraftEntry) => entries.value.splice(entries.value.indexOf(entry), 1)
  /** One place up or down. */
  function move(entry: DraftEntry, by: number) {
    const place = entries.value.indexOf(entry)
    if (!entries.value[place + by]) return
    entries.value.splice(place, 1)
    entries.value.splice(place + by, 0, entry)
  }

  /** Whether nobody minds what the board loses: a status that is made anew does not bring its orders back. */
  async function mayGo() {
    const gone = stored.value.filter(
      (before) => !entries.value.some((entry) => entry.id === before.id && (entry.show || !before.show)),
    )
    if (!gone.length) return true
    const onBoard = { serviceType: 0, deleted: { neq: true }, archived: { neq: true } }
    const { count } = await Company.services.count({
      where: { or: gone.map(({ id }) => ({ status: id })), ...onBoard },
    })
    return !count || ask({ text: t('App.Profile.STATUS_IN_USE', { count }), icon: 'warning', yes: 'Common.SAVE' })
  }

  const { run: save, busy: saving } = useAction(async () => {
    if (!(await mayGo())) return
    const now = await readStatusList()
    const statusList = mergeEntries(stored.value, entries.value, now.statusList)
    await Company.statusList.updateById({ fk: now.id }, { statusList })
    show({ ...now, statusList })
    editing.value = false
    toast('ALERTS.REGISTER_UPDATED', { title: 'Common.READY' })
  })
  return { stored, editing, entries, edit, opening, cancel, add, remove, move, save, saving }
}
