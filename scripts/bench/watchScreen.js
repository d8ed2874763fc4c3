// Runs in the page before its own scripts and notes when what a person waits for is painted and free to answer.
const awaited = 'input[name=email], tr[tabindex] td'
function look() {
  const shown = document.querySelector(awaited)
  const box = shown?.getBoundingClientRect()
  const top = box?.width && document.elementFromPoint(box.x + box.width / 2, box.y + box.height / 2)
  if (top && shown.contains(top) && !shown.disabled)
    requestAnimationFrame(() => setTimeout(() => (window.usableAt = performance.now())))
  else requestAnimationFrame(look)
}
look()
