import { Company } from '@api/models/accounts'
import { Device } from '@api/models/customers'
import { identify } from '@/core/platform/analytics'
import { openChat } from '@/core/platform/chat'
import { noteFor, openHelperModal } from './help'
import { pushId } from '@/core/platform/push'
import { currentUser, hasDemoData } from './session'
import { states } from '@/core/screen/states'
import { LocalStorageService } from '@/core/platform/storage'
import { subscriptionsService } from './subscriptions'
import { toast } from '@/core/screen/toasts'

async function registerPhone() {
  const deviceId = await pushId()
  // Without an id the record would match the phone of another.
  if (!deviceId) return
  const device = { companyId: currentUser.id, deviceId }
  await Device.upsertWithWhere({ where: device }, device)
}

async function lookForDemoData() {
  const customers = await Company.customers({ filter: { where: { isDemo: true }, limit: 5 } })
  hasDemoData.value = customers.some((customer) => customer.isDemo)
}

function tellBranch() {
  if (!LocalStorageService.getData().branchEntered) return
  LocalStorageService.setItem('branchEntered', false)
  toast('ALERTS.CHANGE_BRANCH', { title: 'App.Frame.DONE' })
}

/** The screens that a workshop opens first. No tap should wait for their code. */
const openedFirst = ['dashboard', 'services.list', 'services.show']

async function fetchScreens() {
  await new Promise((resolve) => setTimeout(resolve, 1000))
  await Promise.all(states.map(({ name, page }) => openedFirst.includes(name) && page?.()))
}

function offerHelp() {
  const note = noteFor(currentUser)
  if (note) setTimeout(() => void openHelperModal(note, note !== 'welcome'), 2000)
}

/** What follows when an account was read. Whatever fails here is left out without a word. */
export function arrive(first: string | undefined, fromLogin: boolean): void {
  tellBranch()
  subscriptionsService.init(currentUser.companyId)
  const tasks = [fetchScreens(), registerPhone(), identify(currentUser), openChat(currentUser)]
  // Who still has questions to answer or waits to be confirmed has no records yet, and needs no help with them.
  if (first === undefined || first === 'welcome') {
    tasks.push(lookForDemoData())
    if (fromLogin) offerHelp()
  }
  for (const task of tasks) task.catch(() => undefined)
}
