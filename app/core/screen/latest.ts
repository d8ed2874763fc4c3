/**
 * For reads repeated by typing, a range, a tab or a timer: `rows.value = await latest(() => Company.services(…))`.
 * A read that was overtaken by a newer one never comes back, neither with its answer nor with its failure.
 */
export function useLatest() {
  let newest = 0
  return <T>(read: () => Promise<T>): Promise<T> => {
    const mine = ++newest
    return new Promise((resolve, reject) => {
      read().then(
        (answer) => mine === newest && resolve(answer),
        (error: unknown) => mine === newest && reject(error),
      )
    })
  }
}
