import type { Listener } from './speechFeed'

type Result = { isFinal: boolean; 0: { transcript: string } }
type Recogniser = {
  continuous: boolean
  interimResults: boolean
  lang: string
  onresult: ((event: { resultIndex: number; results: ArrayLike<Result> }) => void) | null
  onerror: ((event: { error: string }) => void) | null
  onend: (() => void) | null
  start: (track?: MediaStreamTrack) => void
  abort: () => void
}

/** Browsers have it under one of two names, or not at all. */
export function browserRecogniser(): (new () => Recogniser) | undefined {
  const { SpeechRecognition, webkitSpeechRecognition } = window as unknown as Record<string, new () => Recogniser>
  return SpeechRecognition ?? webkitSpeechRecognition
}

/** Silence and a lost moment pass; all else will not get better. */
const passing = ['no-speech', 'aborted']

/** The recogniser of the browser ends by itself after a pause, and begins again. */
export function listenByBrowser({ track, language, onWords, onEnd }: Listener): () => void {
  const Recogniser = browserRecogniser()
  if (!Recogniser) {
    onEnd()
    return () => undefined
  }
  const recogniser = new Recogniser()
  let isOver = false
  Object.assign(recogniser, { continuous: true, interimResults: true, lang: language })
  recogniser.onresult = ({ resultIndex, results }) => {
    for (const result of Array.from(results).slice(resultIndex))
      onWords({ text: result[0].transcript.trim(), isFinal: result.isFinal })
  }
  recogniser.onerror = ({ error }) => {
    if (isOver || passing.includes(error)) return
    isOver = true
    onEnd()
  }
  const start = () => {
    try {
      recogniser.start(track)
    } catch {
      recogniser.start()
    }
  }
  recogniser.onend = () => !isOver && start()
  start()
  return () => {
    isOver = true
    recogniser.abort()
  }
}
