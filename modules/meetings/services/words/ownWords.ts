import { areWordsWanted, changeCall, currentCall, followCall } from '~/modules/meetings/services/call/callState'
import { addCaption, type Caption } from './captions'
import { listen } from './speechFeed'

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
  const end = () => {
    stop?.()
    stop = undefined
    heard = undefined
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
      onWords({ text, isFinal }) {
        const caption = { id: line, text, isFinal }
        addCaption({ ...caption, personId: own.id, name: currentCall().own.name })
        send(caption)
        if (isFinal) line = crypto.randomUUID()
      },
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
