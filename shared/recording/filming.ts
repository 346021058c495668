import { createCompositeVideoTrack } from './compositeVideo'
import { noteFilming } from './isFilmed'
import { recordStream, type Filming, type StreamChoices } from './recordStream'

export type { FilmEnd, Filming } from './recordStream'

type Choices = StreamChoices & {
  camera?: MediaStream
  microphone?: MediaStream
  /** Also what the screen plays, where the browser gives it. */
  hasSound?: boolean
}

/** The usual VP8 takes several times the work for a screen, and drops frames where VP9 keeps them all. */
const kinds = ['video/webm;codecs=vp9,opus', 'video/webm']

/** Films the screen that the person chooses, with their face and voice. Nothing when they would rather not. */
export async function startFilming(choices: Choices): Promise<Filming | undefined> {
  const screen = await navigator.mediaDevices
    .getDisplayMedia({
      video: { width: { max: 1920 }, height: { max: 1080 }, frameRate: { max: 30 } },
      audio: choices.hasSound,
    })
    .catch((error: unknown) => {
      // The operating system may forbid it, too, without a word to the person.
      const isOwnChoice =
        error instanceof DOMException && error.name === 'NotAllowedError' && !/system/i.test(error.message)
      if (isOwnChoice) return undefined
      throw error
    })
  const screenTrack = screen?.getVideoTracks()[0]
  if (!screenTrack) return undefined
  try {
    return filmTrack(screenTrack, screen.getAudioTracks(), choices)
  } catch (error) {
    // The browser would go on showing the screen to a page that cannot film it.
    for (const track of screen.getTracks()) track.stop()
    throw error
  }
}

/** One track of all that is heard. A film has room for one. */
function joinSounds(tracks: MediaStreamTrack[]): { sounds: MediaStreamTrack[]; close: () => void } {
  if (tracks.length < 2) return { sounds: tracks, close: () => undefined }
  const audio = new AudioContext()
  const all = audio.createMediaStreamDestination()
  for (const track of tracks) audio.createMediaStreamSource(new MediaStream([track])).connect(all)
  return { sounds: all.stream.getAudioTracks(), close: () => void audio.close() }
}

const switchOf = (track?: MediaStreamTrack) => track && ((isOn: boolean) => void (track.enabled = isOn))

function filmTrack(
  screenTrack: MediaStreamVideoTrack,
  screenSounds: MediaStreamTrack[],
  { camera, microphone, onEnd, ...choices }: Choices,
): Filming {
  const face = camera?.getVideoTracks()[0]
  const { width = 1920, height = 1080 } = screenTrack.getSettings()
  const picture = face
    ? createCompositeVideoTrack(screenTrack, face, width, height, () => recording.end('broken'))
    : screenTrack
  const { sounds, close } = joinSounds([...(microphone?.getAudioTracks() ?? []), ...screenSounds])
  const recording = recordStream(new MediaStream([picture, ...sounds]), kinds, {
    ...choices,
    onEnd(film, why) {
      for (const track of [screenTrack, picture, ...screenSounds]) track.stop()
      close()
      endFilming()
      onEnd(film, why)
    },
  })
  const endFilming = noteFilming()
  // The browser has a button of its own that ends it.
  screenTrack.addEventListener('ended', () => recording.end('stopped'))
  return { ...recording, showFace: switchOf(face), hearVoice: switchOf(microphone?.getAudioTracks()[0]) }
}
