import type { MediaFiles } from '~/modules/videos/media/mediaFiles'
import { lengthOf, type VideoProject } from '~/modules/videos/model/film'
import { toFrame } from '~/modules/videos/model/timecode'
import { onWordsMeasured } from '~/modules/videos/rendering/wordLines'
import { duckedAt } from '~/modules/videos/sound/duckedAt'
import { createObservable, type Observable } from '~/shared/editor/observable'
import { type ClipElement, createClipElement, identityOf } from './clipElement'
import { sceneAt } from './sceneAt'

export type FilmPlayer = {
  /** The playhead. It changes with every frame: write it to elements, not into state. */
  time: Observable<number>
  /** 0 while it stands, 1 as usual, below 0 backwards. */
  rate: Observable<number>
  /** Clips whose files can't be played here. */
  failed: Observable<ReadonlySet<string>>
  /** How loud music may be that makes room for others, for each moment. */
  ducking: Observable<Float32Array | undefined>
  /** What is shown of a clip at present. */
  mediaOf: (clipId: string) => HTMLElement | undefined
  seek: (time: number) => void
  step: (frames: number) => void
  toggle: () => void
  /** Plays a part of the film once. */
  show: (from: number, to: number) => void
  /** Plays on faster each time; -1 the other way. */
  shuttle: (direction: 1 | -1) => void
  pause: () => void
  /** Shows the film in an element; gives back how to stop. */
  attach: (screen: HTMLElement) => () => void
}

/** How much of a difference between clock and sound each frame makes up for: nobody sees it. */
const catchingUp = 0.15
const mostDrift = 200

function noteFailure(failed: Observable<ReadonlySet<string>>, id: string, hasFailed: boolean): void {
  if (failed.get().has(id) === hasFailed) return
  const next = new Set(failed.get())
  if (hasFailed) next.add(id)
  else next.delete(id)
  failed.set(next)
}

/** Plays a film as elements of the page, moved by styles. The sound's clock leads where there is one. */
export function createFilmPlayer(film: Observable<VideoProject>, files: MediaFiles): FilmPlayer {
  const time = createObservable(0)
  const rate = createObservable(0)
  const failed = createObservable<ReadonlySet<string>>(new Set())
  const ducking = createObservable<Float32Array | undefined>(undefined)
  const elements = new Map<string, { element: ClipElement; identity: string }>()
  let screen: HTMLElement | undefined
  let size = { width: 0 }
  let frame = 0
  let last = 0
  let until = Infinity

  const length = () => lengthOf(film.get())

  function draw(): void {
    if (!screen) return
    const content = film.get()
    // The end shows the last picture, not what comes after it.
    const now = Math.max(0, Math.min(time.get(), length() - 1))
    const scene = sceneAt(content, now)
    const wanted = new Set(scene.map(({ clip }) => clip.id))
    for (const [id, { element }] of elements) {
      if (wanted.has(id)) continue
      element.remove()
      elements.delete(id)
    }
    for (const part of scene) {
      const identity = identityOf(part.clip)
      let known = elements.get(part.clip.id)
      if (known?.identity !== identity) {
        known?.element.remove()
        known = { element: createClipElement(part.clip, files, drawSoon), identity }
        elements.set(part.clip.id, known)
        screen.append(known.element.box)
      }
      const volume = part.clip.autoDuck ? part.volume * duckedAt(ducking.get(), now) : part.volume
      const scale = size.width / content.resolution.width
      known.element.draw({ ...part, volume }, rate.get(), content.resolution, scale)
      noteFailure(failed, part.clip.id, known.element.hasFailed())
    }
  }

  function drawSoon(): void {
    if (rate.get() === 0 && frame === 0) frame = requestAnimationFrame(() => ((frame = 0), draw()))
  }

  /** Where the sound is, if there is any: the playhead goes with it, and waits while it loads. */
  function led(next: number): number {
    for (const { clip, at, isStill } of sceneAt(film.get(), time.get())) {
      const element = elements.get(clip.id)?.element
      const media = element?.media
      if (!media || isStill || element.hasFailed() || media.paused || at < clip.startTime) continue
      if (media.readyState < 3 || media.seeking) return time.get()
      const heard = clip.startTime + (media.currentTime * 1000 - clip.trimStart) / (clip.playbackRate ?? 1)
      const drift = heard - next
      return Math.abs(drift) < mostDrift ? next + drift * catchingUp : next
    }
    return next
  }

  function tick(now: number): void {
    const speed = rate.get()
    if (speed === 0) return
    const passed = Math.min(100, now - last) * speed
    last = now
    const next = time.get() + passed
    const place = speed > 0 ? led(next) : next
    const end = Math.min(until, length())
    time.set(Math.min(end, Math.max(0, place)))
    if (place >= end || place <= 0) {
      if (speed < 0 || place >= end) return pause()
    }
    draw()
    frame = requestAnimationFrame(tick)
  }

  function play(speed: number, to = Infinity): void {
    if (length() === 0) return
    until = to
    if (speed > 0 && time.get() >= length() - 1) time.set(0)
    cancelAnimationFrame(frame)
    rate.set(speed)
    last = performance.now()
    frame = requestAnimationFrame(tick)
  }

  function pause(): void {
    cancelAnimationFrame(frame)
    frame = 0
    rate.set(0)
    draw()
  }

  function seek(to: number): void {
    time.set(Math.min(length(), Math.max(0, toFrame(to, film.get().frameRate))))
    if (rate.get() === 0) drawSoon()
  }

  return {
    time,
    rate,
    failed,
    ducking,
    mediaOf: (clipId) => elements.get(clipId)?.element.shown,
    seek,
    pause,
    step(frames) {
      pause()
      seek(time.get() + (frames * 1000) / film.get().frameRate + 0.01)
    },
    show(from, to) {
      pause()
      seek(from)
      play(1, to)
    },
    toggle: () => (rate.get() === 0 ? play(1) : pause()),
    shuttle(direction) {
      const now = rate.get()
      play(now * direction > 0 ? Math.max(-8, Math.min(8, now * 2)) : direction)
    },
    attach(element) {
      screen = element
      const measure = () => {
        size = { width: element.clientWidth }
        element.style.setProperty('--film-pixel', `${size.width / film.get().resolution.width}px`)
        drawSoon()
      }
      const observer = new ResizeObserver(measure)
      observer.observe(element)
      const forget = film.subscribe(() => {
        if (time.get() > length()) time.set(length())
        measure()
      })
      const stopMeasuring = onWordsMeasured(drawSoon)
      measure()
      return () => {
        forget()
        stopMeasuring()
        observer.disconnect()
        pause()
        for (const { element: shown } of elements.values()) shown.remove()
        elements.clear()
        screen = undefined
      }
    },
  }
}
