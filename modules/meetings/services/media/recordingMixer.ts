import { getAudioContext } from './speaking'

export type RecordingMixer = ReturnType<typeof createRecordingMixer>

/** Joins all voices of a meeting in one stream, for a recording and for notes. */
export function createRecordingMixer(tellSources: (sources: string[]) => void) {
  const audio = getAudioContext()
  const destination = audio.createMediaStreamDestination()
  const sources = new Map<string, MediaStreamAudioSourceNode>()
  return {
    stream: destination.stream,
    /** Without a track the source is gone. */
    setSource(key: string, track: MediaStreamTrack | undefined): void {
      sources.get(key)?.disconnect()
      sources.delete(key)
      if (track) {
        const source = audio.createMediaStreamSource(new MediaStream([track]))
        source.connect(destination)
        sources.set(key, source)
      }
      tellSources([...sources.keys()])
    },
    close(): void {
      for (const source of sources.values()) source.disconnect()
      sources.clear()
      tellSources([])
    },
  }
}
