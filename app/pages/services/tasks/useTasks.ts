import { onScopeDispose, reactive, watch } from 'vue'
import { Company } from '@api/models/accounts'
import { PubSub } from '@/core/account/channel'
import { useLoad } from '@/core/screen/load'
import { moveOn } from '@/core/screen/steps'
import type { Task } from '@/rules/tasks'

/** Tasks on a screen. What happens to their status elsewhere shows at once. */
export function useTasks(read: () => PromiseLike<Task[]>) {
  const load = useLoad(async () => reactive(await read()) as Task[])
  let topics: (() => void)[] = []
  const hush = () => topics.forEach((end) => end())
  watch(
    () => load.data,
    (tasks = []) => {
      hush()
      topics = tasks.map((task) =>
        PubSub.subscribe<Pick<Task, 'status'>>(
          { collectionName: 'ServiceTask', method: 'PUT', modelId: task.id },
          ({ status }) => (task.status = status),
        ),
      )
    },
  )
  onScopeDispose(hush)
  return load
}

/**
 * Sends what was changed of a task, and shows what the server makes of it together with what goes along with it. What a
 * colleague has changed shows when the tasks are next read: his employee would stand beside the name of the old one.
 */
export async function changeTask(task: Task, changes: Partial<Task>, along: Pick<Task, 'employee'> = {}) {
  const saved =
    'status' in changes
      ? await moveOn(Company.serviceTasks, task, changes)
      : await Company.serviceTasks.updateById({ fk: task.id }, changes)
  const answered = Object.keys(changes).map((field) => [field, saved[field as keyof Task]])
  Object.assign(task, { status: saved.status }, Object.fromEntries(answered), along)
}

/** Shows how far a task is by now. */
export async function renewStatus(task: Task) {
  task.status = (await Company.serviceTasks.findById({ fk: task.id })).status
}
