import { mdiFileDocumentOutline, mdiFilePdfBox, mdiVideoOutline } from '@mdi/js'

/** A file of unknown type counts as a picture. */
export const isPicture = (type: string) => !type || type.startsWith('image/')
export const isPdf = (type: string) => type.includes('pdf')
export const isVideo = (type: string) => /mp4|mov|mpeg|avi|quicktime/.test(type)

export const iconOf = (type: string) =>
  isPdf(type) ? mdiFilePdfBox : isVideo(type) ? mdiVideoOutline : mdiFileDocumentOutline
