import type { RealtimeChannel } from '@supabase/realtime-js'
import { areWordsWanted, currentCall, followCall } from '~/modules/meetings/services/call/callState'
import { addCaption, clearCaptions } from './captions'

const nameOf = (id: string) => {
  const { people, peers } = currentCall()
  return [...people, ...peers].find((one) => one.id === id)?.name ?? ''
}

/** The words of the others. */
export const receiveWords = (channel: RealtimeChannel) =>
  channel.on('broadcast', { event: 'caption' }, ({ payload: { userId, id, text, isFinal } }) => {
    const personId = String(userId)
    addCaption({
      // Nobody changes the lines of somebody else.
      id: `${personId} ${String(id)}`,
      personId,
      name: nameOf(personId),
      text: String(text).slice(0, 2000),
      isFinal: Boolean(isFinal),
    })
  })

type Own = { getChannel: () => RealtimeChannel | undefined; getMicrophone: () => MediaStreamTrack | undefined }

/** Sends one's own words once somebody wants them. Answers how to end it. */
export function shareWords({ getChannel, getMicrophone }: Own): () => void {
  clearCaptions()
  const send = (caption: object) => {
    const payload = { ...caption, userId: currentCall().own.id }
    const channel = getChannel()
    if (channel?.state === 'joined') void channel.send({ type: 'broadcast', event: 'caption', payload })
  }
  let isOver = false
  let end: (() => void) | undefined
  const look = async () => {
    if (!areWordsWanted(currentCall())) return
    unfollow()
    const { followOwnWords } = await import('./ownWords')
    if (!isOver) end = followOwnWords({ getMicrophone, send })
  }
  const unfollow = followCall(() => void look())
  return () => {
    isOver = true
    unfollow()
    end?.()
  }
}
