/** The address that a branch logs in with while it shares the main account's: deleted branches keep theirs. */
export function branchEmail(email: string, branches: number): string {
  const [name, host] = email.split('@')
  return `${name}-0${branches + 1}@${host}`
}
