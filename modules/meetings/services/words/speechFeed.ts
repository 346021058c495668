import { asyncGatewayAddress } from '~/packages/core/ai/gatewaySettings'
import { buildSpeechSocketUrl } from '~/packages/core/ai/speech'
import { browserRecogniser, listenByBrowser } from './browserSpeech'
import { type Heard, openSpeechSocket, toSamples } from './speechSocket'

export type Listener = {
  track: MediaStreamTrack
  language: string
  onWords: (heard: Heard) => void
  /** It does not work here, or not any more. */
  onEnd: () => void
}

/** Whether anything here can write down what somebody says. */
export const canListen = (): boolean => Boolean(asyncGatewayAddress || browserRecogniser())

/** Samples of the microphone, a third of a second at a time. */
export function readSamples(track: MediaStreamTrack, tell: (samples: Int16Array) => void): () => void {
  const audio = new AudioContext()
  const source = audio.createMediaStreamSource(new MediaStream([track]))
  // Its successor wants a script of its own, which no host here may serve from a page.
  // oxlint-disable-next-line typescript/no-deprecated
  const reader = audio.createScriptProcessor(16_384, 1, 1)
  // oxlint-disable-next-line typescript/no-deprecated
  reader.onaudioprocess = ({ inputBuffer }) => tell(toSamples(inputBuffer.getChannelData(0), audio.sampleRate))
  source.connect(reader).connect(audio.destination)
  return () => void audio.close()
}

function listenByService({ track, language, onWords, onEnd }: Listener): () => void {
  const address = buildSpeechSocketUrl({
    language_code: language.slice(0, 2),
    commit_strategy: 'vad',
    audio_format: 'pcm_16000',
  })
  const socket = openSpeechSocket(address, onWords, () => {
    stopReading()
    onEnd()
  })
  const stopReading = readSamples(track, socket.send)
  return () => {
    stopReading()
    socket.close()
  }
}

/** Writes down what one person says, for as long as they speak here. Answers how to end it. */
export const listen = (listener: Listener): (() => void) =>
  asyncGatewayAddress ? listenByService(listener) : listenByBrowser(listener)
