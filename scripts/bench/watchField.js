// Runs in the page before its own scripts and notes when the first field is painted, enabled and free to answer.
const field = 'input[name=email]'
function look() {
  const input = document.querySelector(field)
  const box = input?.getBoundingClientRect()
  const usable =
    box?.width && !input.disabled && document.elementFromPoint(box.x + box.width / 2, box.y + box.height / 2) === input
  if (usable) requestAnimationFrame(() => setTimeout(() => (window.usableAt = performance.now())))
  else requestAnimationFrame(look)
}
look()
