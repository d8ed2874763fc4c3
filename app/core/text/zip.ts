import { zipSync, type AsyncZippable, type FlateCallback } from 'fflate/browser'

export * from 'fflate/browser'

/** In place of the library's own, which starts workers from text: a Content-Security-Policy lets them wait for ever. */
export const zip = (files: AsyncZippable, done: FlateCallback) => done(null, zipSync(files as never))
