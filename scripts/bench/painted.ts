import type { Page } from '@playwright/test'

declare global {
  interface Window {
    painted: number[]
  }
}

/** Runs in the page before its own scripts: notes how long each change of a field takes until it is on the screen. */
export function watchFields() {
  window.painted = []
  addEventListener(
    'input',
    ({ timeStamp }) =>
      requestAnimationFrame(() => setTimeout(() => window.painted.push(performance.now() - timeStamp))),
    true,
  )
}

/** Milliseconds until what was done in a field has been painted. */
export async function timed(page: Page, act: () => Promise<unknown>) {
  const before = await page.evaluate(() => window.painted.length)
  await act()
  await page.waitForFunction((count) => window.painted.length > count, before)
  return page.evaluate(() => window.painted.at(-1)!)
}

/** The same for each letter typed into the search. */
export async function search(page: Page, text: string) {
  await page.getByLabel('Buscar').focus()
  // As long as a phone takes to show its keyboard.
  await page.waitForTimeout(500)
  const times: number[] = []
  for (const letter of text) times.push(await timed(page, () => page.keyboard.type(letter)))
  return times
}
