/** A tap beside the suggestions of a field closes them. It also does what it was meant for, which Quasar would prevent. */
export function guardTaps() {
  const suggesting = '[role=combobox][aria-expanded=true]:not([readonly])'
  addEventListener(
    'touchstart',
    (event) => {
      if (document.activeElement?.matches(suggesting)) event.preventDefault = event.stopPropagation = () => undefined
    },
    { capture: true, passive: true },
  )
}
