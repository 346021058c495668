import { areWordsWanted, changeCall, currentCall, followCall } from '~/modules/meetings/services/call/callState'
import { addCaption, type Caption } from './captions'
import { listen } from './speechFeed'
import type { Heard } from './speechSocket'

type Own = {
  getMicrophone: () => MediaStreamTrack | undefined
  /** To the others. */
  send: (caption: Pick<Caption, 'id' | 'text' | 'isFinal'>) => void
}

/**
 * Writes down what this person says, while somebody in the call wants to read it and the microphone is on. Each browser does so for
 * its own speaker, so every line has the right name. Answers how to end it.
 */
export function followOwnWords({ getMicrophone, send }: Own): () => void {
  let stop: (() => void) | undefined
  let heard: MediaStreamTrack | undefined
  let line = crypto.randomUUID()
  let unfinished = ''
  const tell = ({ text, isFinal }: Heard) => {
    const { own } = currentCall()
    const caption = { id: line, text, isFinal }
    addCaption({ ...caption, personId: own.id, name: own.name })
    send(caption)
    unfinished = isFinal ? '' : text
    if (isFinal) line = crypto.randomUUID()
  }
  const end = () => {
    stop?.()
    stop = undefined
    heard = undefined
    // Whoever mutes themselves in the middle of a sentence has said that much.
    if (unfinished) tell({ text: unfinished, isFinal: true })
  }
  const look = () => {
    const call = currentCall()
    const { own, hasSpeech } = call
    const track = areWordsWanted(call) && hasSpeech && !own.isMuted ? getMicrophone() : undefined
    if (track === heard) return
    end()
    if (!track) return
    heard = track
    stop = listen({
      track,
      language: document.documentElement.lang || navigator.language,
      onWords: tell,
      onEnd() {
        stop = undefined
        changeCall({ hasSpeech: false })
      },
    })
  }
  const unfollow = followCall(look)
  look()
  return () => {
    unfollow()
    end()
  }
}
