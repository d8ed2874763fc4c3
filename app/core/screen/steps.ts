/**
 * For a save of several requests: `const order = await once('order', () => Service.create(…))`. Each step that
 * succeeded is remembered by its name, so that the same save tried again sends only what is missing.
 */
export function useSteps() {
  const answers = new Map<string, Promise<unknown>>()

  return function once<T>(step: string, work: () => Promise<T>): Promise<T> {
    const known = answers.get(step) as Promise<T> | undefined
    if (known) return known
    const answer = work()
    answers.set(step, answer)
    answer.catch(() => answers.delete(step))
    return answer
  }
}

/** Waits for every answer, also after a failure: nothing is on its way any more when the save is tried again. */
export async function all(requests: unknown[]): Promise<void> {
  const failed = (await Promise.allSettled(requests)).find(({ status }) => status === 'rejected')
  if (failed) throw (failed as PromiseRejectedResult).reason
}
