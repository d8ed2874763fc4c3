const steps: Partial<Record<string, number>> = { ArrowDown: 1, ArrowUp: -1 }

/** Arrow keys go through a menu or list: `@keydown="moveFocus($event, '[role=menuitem]')"`. */
export function moveFocus(event: KeyboardEvent, selector: string) {
  const items = [...(event.currentTarget as HTMLElement).querySelectorAll<HTMLElement>(selector)]
  const step = steps[event.key]
  const from = items.indexOf(event.target as HTMLElement)
  if (!step || from < 0) return
  event.preventDefault()
  items[from + step]?.focus()
}
