export type Heard = { text: string; isFinal: boolean }

type Told = { message_type?: string; text?: string }

const base64 = (samples: Int16Array): string => {
  let text = ''
  for (const byte of new Uint8Array(samples.buffer, samples.byteOffset, samples.byteLength))
    text += String.fromCharCode(byte)
  return btoa(text)
}

export const sampleRate = 16_000

/** The live transcription: sound goes there in small pieces, words come back. */
export function openSpeechSocket(address: string, onWords: (heard: Heard) => void, onEnd: () => void) {
  const socket = new WebSocket(address)
  socket.onmessage = ({ data }) => {
    const { message_type, text = '' } = JSON.parse(String(data)) as Told
    if (message_type === 'partial_transcript') onWords({ text, isFinal: false })
    if (message_type?.startsWith('committed_transcript')) onWords({ text, isFinal: true })
    if (message_type?.includes('error')) socket.close()
  }
  socket.onclose = onEnd
  return {
    send(samples: Int16Array): void {
      if (socket.readyState !== WebSocket.OPEN) return
      const audio_base_64 = base64(samples)
      socket.send(
        JSON.stringify({ message_type: 'input_audio_chunk', audio_base_64, commit: false, sample_rate: sampleRate }),
      )
    },
    close(): void {
      socket.onclose = null
      socket.close()
    },
  }
}
