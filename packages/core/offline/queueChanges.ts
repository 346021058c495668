/** A change was sent, a new one waits, or the queue changed otherwise. */
export type QueueNews = 'sent' | 'queued' | 'other'

const listeners = new Set<(news: QueueNews) => void>()
const otherTabs = typeof BroadcastChannel === 'undefined' ? undefined : new BroadcastChannel('zorvex-offline')

const hear = (news: QueueNews) => listeners.forEach((listener) => listener(news))
otherTabs?.addEventListener('message', ({ data }: MessageEvent<QueueNews>) => hear(data))

/** Calls back whenever something was queued, sent or given up, also by another tab. */
export function onQueueChange(listener: (news: QueueNews) => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

export function tellQueueChange(news: QueueNews = 'other'): void {
  hear(news)
  otherTabs?.postMessage(news)
}
