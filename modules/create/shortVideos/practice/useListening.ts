import { useEffect, useRef } from 'react'
import { endsSentence } from '~/packages/core/languages/sentences'
import { browserRecogniser, listenByBrowser } from '~/modules/meetings/services/words/browserSpeech'

/** Browsers write no full stops, but end a text where somebody pauses. */
const asSentence = (words: string) => (endsSentence(words) ? words : `${words}.`)

/** Has the browser write down what somebody says, as far as it can. */
export function useListening(stream: MediaStream | undefined, isRunning: boolean, language: string) {
  const heard = useRef<{ sentences: string[]; now: string }>({ sentences: [], now: '' })
  const track = stream?.getAudioTracks()[0]
  useEffect(() => {
    if (!isRunning || !track || !browserRecogniser()) return undefined
    return listenByBrowser({
      track,
      language,
      onWords({ text, isFinal }) {
        if (isFinal && text) heard.current.sentences.push(asSentence(text))
        heard.current.now = isFinal ? '' : text
      },
      onEnd: () => undefined,
    })
  }, [isRunning, track, language])
  return {
    forget: () => void (heard.current = { sentences: [], now: '' }),
    /** Also what it was still sure about when the take ended. */
    transcript: () =>
      [...heard.current.sentences, heard.current.now && asSentence(heard.current.now)].filter(Boolean).join(' '),
  }
}
