import type { RealtimeChannel } from '@supabase/realtime-js'
import { backendClient } from '~/packages/db/backendClient'
import { whenRealtime } from '~/packages/db/realtime'

/**
 * Opens the channel of a project under a name of this page. The client has one channel of each name: what was open here before
 * is closed first. `begin` gives back how to stop; leaving is done once the channel is free again.
 */
export function openChannel(
  id: string,
  key: string,
  begin: (channel: RealtimeChannel) => () => void,
): () => Promise<void> {
  const name = `design:${id}`
  let isOver = false
  let close: (() => Promise<unknown>) | undefined

  async function open(): Promise<void> {
    const former = backendClient.getChannels().find(({ topic }) => topic === `realtime:${name}`)
    if (former) await backendClient.removeChannel(former)
    if (isOver) return
    const channel = backendClient.channel(name, { config: { private: true, presence: { key } } })
    const stop = begin(channel)
    close = () => {
      stop()
      return backendClient.removeChannel(channel)
    }
  }

  const giveUp = whenRealtime(() => {
    void open()
    return () => undefined
  })
  return async () => {
    isOver = true
    giveUp()
    await close?.()
    close = undefined
  }
}
