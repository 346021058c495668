import { createObservable, type Observable } from '~/shared/editor/observable'
import { playVideoSafely } from '~/modules/create/shortVideos/film/playVideoSafely'

export type CaptionPlayer = {
  /** In seconds. It changes with every frame: what shows it writes to elements, or takes a part that seldom changes. */
  time: Observable<number>
  isPlaying: Observable<boolean>
  /** Counts the frames that can be drawn. */
  frames: Observable<number>
  video: () => HTMLVideoElement | undefined
  /** For the `ref` of the film. */
  attach: (video: HTMLVideoElement | null) => (() => void) | undefined
  /** Hears each new time before anybody sees it. */
  mute: (isSilent: (time: number) => boolean) => void
  toggle: () => void
  pause: () => void
  seek: (time: number) => void
}

/** Plays the film of the editor, and tells where it is. */
export function createCaptionPlayer(): CaptionPlayer {
  const time = createObservable(0)
  const isPlaying = createObservable(false)
  const frames = createObservable(0)
  let film: HTMLVideoElement | undefined
  let isSilent: (time: number) => boolean = () => false
  let next = 0
  const follow = () => {
    cancelAnimationFrame(next)
    if (!film) return
    film.muted = isSilent(film.currentTime)
    time.set(film.currentTime)
    frames.set(frames.get() + 1)
    isPlaying.set(!film.paused)
    if (!film.paused) next = requestAnimationFrame(follow)
  }
  const events = ['play', 'pause', 'seeked', 'loadeddata', 'ended']
  const pause = () => film?.pause()
  return {
    time,
    isPlaying,
    frames,
    video: () => film,
    attach(video) {
      if (!video) return undefined
      film = video
      // Another one takes over where the former was.
      video.currentTime = time.get()
      for (const event of events) video.addEventListener(event, follow)
      return () => {
        cancelAnimationFrame(next)
        for (const event of events) video.removeEventListener(event, follow)
        if (film === video) film = undefined
      }
    },
    mute(next) {
      isSilent = next
    },
    pause,
    toggle() {
      if (!film) return
      if (film.paused) void playVideoSafely(film)
      else pause()
    },
    seek(to) {
      const wanted = Math.max(0, Math.min(to, Number.isFinite(film?.duration) ? (film?.duration ?? to) : to))
      time.set(wanted)
      if (film) film.currentTime = wanted
    },
  }
}
