import { type Draft, findDraft } from '~/shared/editor/saving/drafts'
import { askRelay } from './askRelay'
import { openChannel } from './openChannel'

/** What a closed browser had written together with others and could not send. */
export type Unsent = NonNullable<Draft<unknown>['shared']>

/**
 * For editors that share a project only in company: tells once that somebody else has it open, or that people have written
 * something together that is in no version yet. `onRefused` hears that the person may not open it any more. Gives back how to
 * stop. Who names themselves as `person` is known to the others by that.
 */
export function awaitCompany(
  id: string,
  tell: (unsent?: Unsent, people?: string[]) => void,
  onRefused: () => void,
  person?: string,
): () => Promise<void> {
  let isOver = false
  const meet = (unsent?: Unsent, people?: string[]) => {
    if (isOver) return
    isOver = true
    tell(unsent, people)
  }
  const key = crypto.randomUUID()
  const leave = openChannel(id, key, (channel) => {
    channel
      .on('presence', { event: 'sync' }, () => {
        const present = Object.entries(channel.presenceState<{ person?: string }>())
        const others = present.filter(([other]) => other !== key)
        if (others.length > 0)
          meet(
            undefined,
            others.flatMap(([, [entry]]) => entry?.person ?? []),
          )
      })
      .subscribe(async (status) => {
        if (status === 'SUBSCRIBED') void channel.track({ person })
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
