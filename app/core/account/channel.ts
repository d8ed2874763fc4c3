import type { Socket } from 'socket.io-client'
import { getHost } from '@api/http'
import { TokenStore } from '@api/session'

interface Subscription {
  collectionName: string
  companyId?: number
  /** Counts only without a company. */
  modelId?: number
  method: 'POST' | 'PUT'
}

/** Who hears each topic. */
const handlers = new Map<string, Set<(payload: never) => void>>()
let socket: Socket | undefined
/** Tells a channel that is still loading whether it is still wanted. */
let opened = 0

/** Opens the channel of live events for the account that has just logged in. */
export async function openChannel(): Promise<void> {
  const mine = ++opened
  const { io } = await import('socket.io-client')
  if (mine !== opened) return
  const channel = io(getHost(), { transports: ['websocket', 'polling'], tryAllTransports: true })
  channel.on('connect', () => {
    channel.emit('authentication', { id: TokenStore.accessTokenId, userId: TokenStore.currentUserId })
  })
  channel.onAny((topic: string, payload) => handlers.get(topic)?.forEach((handle) => handle(payload as never)))
  socket = channel
}

/** Nothing of this login is heard any longer. */
export function closeChannel(): void {
  opened++
  socket?.disconnect()
  socket = undefined
  handlers.clear()
}

const topicOf = ({ collectionName, companyId, modelId, method }: Subscription) =>
  ['', collectionName, companyId || (method === 'POST' ? undefined : modelId), method]
    .filter((part) => part !== undefined)
    .join('/')

export const PubSub = {
  /** Hears the events of one topic until the answered function is called. */
  subscribe<T>(subscription: Subscription, handler: (payload: T) => void): () => void {
    const topic = topicOf(subscription)
    const heard = handlers.get(topic) ?? new Set()
    handlers.set(topic, heard.add(handler))
    return () => heard.delete(handler)
  },
}
