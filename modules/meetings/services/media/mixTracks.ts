import { getAudioContext } from './speaking'

export type Mix = { track: MediaStreamTrack | undefined; end: () => void }

/** Several sounds in one track, such as a voice and the film that somebody shows. They stay as they are, also when it ends. */
export function mixTracks(tracks: readonly MediaStreamTrack[]): Mix {
  const audio = getAudioContext()
  const destination = audio.createMediaStreamDestination()
  const sources = tracks.map((track) => audio.createMediaStreamSource(new MediaStream([track])))
  for (const source of sources) source.connect(destination)
  const [track] = destination.stream.getAudioTracks()
  return {
    track,
    end() {
      for (const source of sources) source.disconnect()
      track?.stop()
    },
  }
}
