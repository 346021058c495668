import type { RealtimeChannel } from '@supabase/realtime-js'
import { areWordsWanted, currentCall, followCall } from '~/modules/meetings/services/call/callState'
import { addCaption, clearCaptions } from './captions'

const nameOf = (id: string) => {
  const { people, peers } = currentCall()
  return [...people, ...peers].find((one) => one.id === id)?.name ?? ''
}

/** Brings the words of the others, and sends one's own once somebody wants them. Answers how to end it. */
export function shareWords(channel: RealtimeChannel, getMicrophone: () => MediaStreamTrack | undefined): () => void {
  clearCaptions()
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
  const send = (caption: object) => {
    const payload = { ...caption, userId: currentCall().own.id }
    if (channel.state === 'joined') void channel.send({ type: 'broadcast', event: 'caption', payload })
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
