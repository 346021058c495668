import { readSamples } from '~/modules/meetings/services/words/speechFeed'
import { base64, sampleRate } from '~/modules/meetings/services/words/speechSocket'
import { readJson } from '~/packages/db/textStore'

type Told = {
  type?: string
  audio_event?: { audio_base_64?: string }
  ping_event?: { event_id?: number }
  user_transcription_event?: { user_transcript?: string }
  agent_response_event?: { agent_response?: string }
}

export type Line = { by: 'person' | 'agent'; text: string }

/** Plays sounds one after the other, as they come. */
function openPlayer() {
  const audio = new AudioContext({ sampleRate })
  let next = 0
  let playing: AudioBufferSourceNode[] = []
  return {
    play(text: string): void {
      const bytes = Uint8Array.from(atob(text), (sign) => sign.charCodeAt(0))
      const samples = new Int16Array(bytes.buffer, 0, Math.floor(bytes.length / 2))
      if (samples.length === 0) return
      const buffer = audio.createBuffer(1, samples.length, sampleRate)
      buffer.copyToChannel(
        Float32Array.from(samples, (sample) => sample / 0x8000),
        0,
      )
      const source = audio.createBufferSource()
      source.buffer = buffer
      source.connect(audio.destination)
      source.onended = () => (playing = playing.filter((one) => one !== source))
      next = Math.max(next, audio.currentTime)
      source.start(next)
      next += buffer.duration
      playing.push(source)
    },
    beQuiet(): void {
      for (const source of playing) source.stop()
      next = 0
    },
    close: () => void audio.close(),
  }
}

type Talk = {
  onLine: (line: Line) => void
  /** Whether nobody answered at all. */
  onEnd: (hasFailed: boolean) => void
}

/** Talks with a voice agent at the address of one conversation. Answers how to end it. */
export async function talkWith(address: string, greeting: string, { onLine, onEnd }: Talk): Promise<() => void> {
  const media = await navigator.mediaDevices.getUserMedia({ audio: { echoCancellation: true } })
  const [track] = media.getAudioTracks()
  const player = openPlayer()
  const socket = new WebSocket(address)
  const send = (message: object) => {
    if (socket.readyState === WebSocket.OPEN) socket.send(JSON.stringify(message))
  }
  const stopReading = track && readSamples(track, (samples) => send({ user_audio_chunk: base64(samples) }))
  let hasFailed = true
  socket.onopen = () => {
    hasFailed = false
    const dynamic_variables = { company: 'Zorvex', today: new Date().toString(), greeting }
    send({ type: 'conversation_initiation_client_data', dynamic_variables })
  }
  socket.onmessage = ({ data }) => {
    const told = readJson<Told>(String(data)) ?? {}
    const { audio_event, ping_event, user_transcription_event, agent_response_event } = told
    if (audio_event?.audio_base_64) player.play(audio_event.audio_base_64)
    if (told.type === 'ping') send({ type: 'pong', event_id: ping_event?.event_id })
    if (told.type === 'interruption') player.beQuiet()
    if (user_transcription_event?.user_transcript) {
      onLine({ by: 'person', text: user_transcription_event.user_transcript })
    }
    if (agent_response_event?.agent_response) onLine({ by: 'agent', text: agent_response_event.agent_response })
  }
  socket.onclose = () => {
    stopReading?.()
    track?.stop()
    player.close()
    onEnd(hasFailed)
  }
  return () => {
    hasFailed = false
    socket.close()
  }
}
