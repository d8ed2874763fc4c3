import { DIRECTORY } from '@/core/platform/settings'

/** A text or a key of the dictionary. */
type Part = string | { bold: string }

export interface News {
  title: string
  label?: string
  /** Paragraphs. */
  text: Part[][]
  /** The title of its video. */
  video: string
}

const directory = { bold: new URL(DIRECTORY).host }
const profileVideo = 'VIDEOS.APPOINTMENTS_PUBLIC_PROFILE'

export const NEWS: News[] = [
  {
    title: 'VIDEOS.REPAIR_GROUPING',
    text: [['VIDEOS.TEXT_2', { bold: 'Quotations.REPAIRS' }]],
    video: 'VIDEOS.REPAIR_GROUPING',
  },
  {
    title: 'Common.SERVICE_SURVEY',
    text: [['VIDEOS.TEXT_3', { bold: 'Common.SERVICE_ORDERS' }, ',', 'VIDEOS.TEXT_4']],
    video: 'Common.SERVICE_SURVEY',
  },
  {
    title: 'VIDEOS.CUSTOMER_ACQUISITION',
    label: 'VIDEOS.BETA',
    text: [
      ['VIDEOS.TEXT_5', { bold: 'VIDEOS.PUBLIC_PROFILE' }, 'VIDEOS.TEXT_6', directory, '\n', 'VIDEOS.TEXT_7'],
      ['VIDEOS.TEXT_8'],
      ['VIDEOS.TEXT_9'],
    ],
    video: profileVideo,
  },
  {
    title: 'VIDEOS.SERVICE_APPOINTMENTS',
    text: [['VIDEOS.THANKS_TO', directory, 'VIDEOS.TEXT_10'], ['VIDEOS.TEXT_11']],
    video: profileVideo,
  },
]
