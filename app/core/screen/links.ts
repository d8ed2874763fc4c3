const schemes = ['http:', 'https:', 'tel:', 'mailto:', 'data:', 'blob:']

/** An address typed by a person may hold a script: links open only under schemes that cannot run one here. */
export function guardLinks() {
  const check = (event: Event) => {
    const link = (event.target as Element).closest('a')
    const own = link?.protocol === location.protocol
    if (link?.href && !own && !schemes.includes(link.protocol)) event.preventDefault()
  }
  for (const click of ['click', 'auxclick']) document.addEventListener(click, check, true)
}
