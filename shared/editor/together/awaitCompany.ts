import { backendClient } from '~/packages/db/backendClient'
import { whenRealtime } from '~/packages/db/realtime'
import { askRelay } from './askRelay'

/**
 * For editors that share a project only while somebody else has it open: tells once that this is so, or that what people
 * wrote together last is in no version yet. Gives back how to stop, after which the channel is free for `openSharedDocument`.
 */
export function awaitCompany(id: string, tell: () => void): () => Promise<unknown> {
  let leave: (() => Promise<unknown>) | undefined
  let isOver = false
  const meet = () => {
    if (!isOver) tell()
  }
  const giveUp = whenRealtime(() => {
    const key = crypto.randomUUID()
    const channel = backendClient.channel(`design:${id}`, { config: { private: true, presence: { key } } })
    leave = () => backendClient.removeChannel(channel)
    channel
      .on('presence', { event: 'sync' }, () => {
        if (Object.keys(channel.presenceState()).some((other) => other !== key)) meet()
      })
      .subscribe((status) => {
        if (status === 'SUBSCRIBED') void channel.track({})
      })
    void askRelay({ action: 'look', designId: id }).then((answer) => {
      if (typeof answer === 'object' && answer.isSaved === false) meet()
    })
    return () => undefined
  })
  return async () => {
    isOver = true
    giveUp()
    await leave?.()
    leave = undefined
  }
}
