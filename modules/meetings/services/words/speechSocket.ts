export type Heard = { text: string; isFinal: boolean }

type Told = { message_type?: string; text?: string; error?: string }

export const base64 = (samples: Int16Array): string => {
  let text = ''
  for (const byte of new Uint8Array(samples.buffer, samples.byteOffset, samples.byteLength))
    text += String.fromCharCode(byte)
  return btoa(text)
}

export const sampleRate = 16_000

/** What a microphone gives, as the service takes it. Browsers record at rates of their own. */
export function toSamples(values: Float32Array, rate: number): Int16Array {
  const step = rate / sampleRate
  return Int16Array.from({ length: Math.floor(values.length / step) }, (_, index) => {
    const part = values.subarray(Math.floor(index * step), Math.max(Math.floor((index + 1) * step), index * step + 1))
    const mean = part.reduce((sum, value) => sum + value, 0) / part.length
    return Math.max(-1, Math.min(1, mean)) * 0x7fff
  })
}

/** Lines break, and a service ends long sessions. One that has ended so often within seconds serves nobody here. */
const mostFailures = 3
const shortest = 10_000

/** The live transcription: sound goes there in small pieces, words come back. */
export function openSpeechSocket(address: string, onWords: (heard: Heard) => void, onEnd: (problem: string) => void) {
  let socket = connect()
  let failures = 0
  /** What the service said last against it. */
  let problem = ''
  let timer: ReturnType<typeof setTimeout> | undefined
  /** What is said while the line opens. */
  let early: string[] = []
  function connect(): WebSocket {
    const next = new WebSocket(address)
    const begun = Date.now()
    next.onopen = () => {
      for (const piece of early) next.send(piece)
      early = []
    }
    next.onmessage = ({ data }) => {
      const { message_type, text = '', error = '' } = JSON.parse(String(data)) as Told
      if (message_type === 'partial_transcript') onWords({ text, isFinal: false })
      if (message_type === 'committed_transcript') onWords({ text, isFinal: true })
      if (!message_type?.includes('error')) return
      problem = error || text
      next.close()
    }
    // Its end follows.
    next.onerror = () => undefined
    next.onclose = () => {
      failures = Date.now() - begun > shortest ? 0 : failures + 1
      if (failures >= mostFailures) return onEnd(problem)
      timer = setTimeout(() => (socket = connect()), failures * 500)
    }
    return next
  }
  return {
    send(samples: Int16Array): void {
      const audio_base_64 = base64(samples)
      const piece = { message_type: 'input_audio_chunk', audio_base_64, commit: false, sample_rate: sampleRate }
      if (socket.readyState === WebSocket.OPEN) socket.send(JSON.stringify(piece))
      else early = [...early.slice(-20), JSON.stringify(piece)]
    },
    close(): void {
      clearTimeout(timer)
      socket.onclose = null
      socket.close()
    },
  }
}
