import { type Draft, findDraft } from '~/shared/editor/saving/drafts'
import { askRelay } from './askRelay'
import { openChannel } from './openChannel'

/** What a closed browser had written together with others and could not send. */
export type Unsent = NonNullable<Draft<unknown>['shared']>

/**
 * For editors that share a project only in company: tells once that somebody else has it open, or that people have written
 * something together that is in no version yet. `onRefused` hears that the person may not open it any more. Gives back how to
 * stop.
 */
export function awaitCompany(id: string, tell: (unsent?: Unsent) => void, onRefused: () => void): () => Promise<void> {
  let isOver = false
  const meet = (unsent?: Unsent) => {
    if (isOver) return
    isOver = true
    tell(unsent)
  }
  const key = crypto.randomUUID()
  const leave = openChannel(id, key, (channel) => {
    channel
      .on('presence', { event: 'sync' }, () => {
        if (Object.keys(channel.presenceState()).some((other) => other !== key)) meet()
      })
      .subscribe(async (status) => {
        if (status === 'SUBSCRIBED') void channel.track({})
        if (status !== 'CHANNEL_ERROR') return
        const isRefused = typeof (await askRelay({ action: 'look', designId: id })) === 'string'
        if (isRefused && !isOver) onRefused()
      })
    return () => undefined
  })
  void findDraft(id).then(async (draft) => {
    if (draft?.shared) return meet(draft.shared)
    const answer = await askRelay({ action: 'look', designId: id })
    return typeof answer === 'object' && answer.isSaved === false ? meet() : undefined
  })
  return () => {
    isOver = true
    return leave()
  }
}
