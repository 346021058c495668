/*
 * Turns a clip into page elements and brings them, with each `draw`, to how the clip looks and
 * sounds at one moment. An outer box carries place, transition and animation, an inner one
 * rotation, scaling and filters, and inside are the words or the media. Files load on their own,
 * are tried again after a failure, and report through `onChange` that a new drawing is worthwhile.
 * Playing media runs by itself and is only corrected against the clock. At the end `remove` has to
 * be called, as it stops the sound and any waiting retry.
 */
import type { MediaFiles } from '~/modules/videos/media/mediaFiles'
import { type VideoClip, wholePicture } from '~/modules/videos/model/film'
import { animationStyleAt, mergeClipStyles } from '~/modules/videos/motion/animations'
import { filterString } from '~/modules/videos/motion/filters'
import { type TransitionStyle, transitionStyleAt } from '~/modules/videos/motion/transitions'
import { scaledFilter } from '~/modules/videos/rendering/drawing'
import { directionOfWords, wordShadow } from '~/modules/videos/rendering/drawWords'
import { loadFontOfWords } from '~/modules/videos/rendering/loadFontOfWords'
import { scaledDepth } from '~/modules/videos/rendering/tilted'
import {
  familiesOfWords,
  fontOfWords,
  lineHeight,
  linesOfWords,
  sizeOfLetters,
} from '~/modules/videos/rendering/wordLines'
import { hasOtherScripts } from '~/packages/core/documents/scriptFamily'
import { createClipCanvas } from './clipCanvas'
import { panTo } from './panning'
import { loudness, movedClip, type ScenePart } from './sceneAt'
import { shapeClipPath } from './shapes'

/** Further apart than this, picture and clock are brought together again. */
const mostDrift = 0.2
/**
 * In seconds. Much tighter than `mostDrift`, because a standing picture has to show the right
 * frame, while a running one would stutter if it were moved for every small difference.
 */
const halfFrame = 0.016
/** Over about a minute and a half. */
const mostTries = 9

/** A clip as an element of the page. */
export type ClipElement = {
  box: HTMLElement
  /**
   * Set for films and sounds only; a picture is found under `shown` alone.
   */
  media?: HTMLMediaElement
  /** The film or the picture itself. */
  shown?: HTMLElement
  /** Whether the browser can't play its file. */
  hasFailed: () => boolean
  /** `resolution` is that of the film, `scale` how large one of its pixels is on the screen. */
  draw: (part: ScenePart, rate: number, resolution: { width: number; height: number }, scale: number) => void
  remove: () => void
}

const whole = { position: 'absolute', inset: '0', width: '100%', height: '100%' }

/** What its look depends on; where this changes the element is made anew. */
export const identityOf = (clip: VideoClip): string =>
  [clip.type, clip.storageKey ?? clip.src, clip.isFrame, clip.mediaType].join()

/**
 * A frame is a shape with a file in it, so `mediaType` says what to load there. Texts and plain
 * shapes have no file and get nothing.
 */
function mediaElement(clip: VideoClip): HTMLMediaElement | HTMLImageElement | undefined {
  const type = clip.isFrame ? clip.mediaType : clip.type
  if (type === 'image') return Object.assign(document.createElement('img'), { alt: '', draggable: false })
  if (type === 'audio') return Object.assign(document.createElement('audio'), { preload: 'auto' })
  if (type === 'video')
    return Object.assign(document.createElement('video'), {
      preload: 'auto',
      playsInline: true,
      disablePictureInPicture: true,
    })
  return undefined
}

function styleText(element: HTMLElement, clip: VideoClip, resolution: { width: number; height: number }): void {
  const { textAlign = 'center', color = '' } = clip
  // The lines are broken here and `pre` below keeps the browser from wrapping them itself, so the
  // breaks stay those of `linesOfWords`.
  const { lines, fontSize } = linesOfWords(clip, resolution)
  const words = lines.join('\n')
  if (element.textContent !== words) element.textContent = words
  // Letters are measured in pixels of the film and multiplied by `--film-pixel`, which has to be
  // set on the element or above it. The size then follows the screen without new line breaks.
  Object.assign(element.style, {
    fontFamily: familiesOfWords(clip),
    fontSize: `calc(var(--film-pixel) * ${fontSize})`,
    fontWeight: clip.fontWeight ?? '600',
    fontStyle: clip.fontStyle ?? 'normal',
    fontVariationSettings: sizeOfLetters(fontSize),
    textRendering: 'geometricPrecision',
    color,
    backgroundColor: clip.backgroundColor ?? 'transparent',
    textAlign,
    direction: directionOfWords(clip),
    lineHeight: String(lineHeight),
    whiteSpace: 'pre',
    textShadow: clip.hasShadow ? `0 ${wordShadow.down}em ${wordShadow.blur}em ${wordShadow.color}` : '',
  })
}

function followClock(media: HTMLMediaElement, { clip, at, isStill, volume }: ScenePart, rate: number): void {
  const speed = clip.playbackRate ?? 1
  // The clip's times are in milliseconds, the element's in seconds. With a trim of 2000, a start
  // at 5000 and double speed, the moment 6000 gives 2000 + 1000 * 2, so second 4 of the file.
  const wanted = Math.max(0, clip.trimStart + (at - clip.startTime) * speed) / 1000
  // A clip that only stands still makes no sound.
  const loud = isStill ? 0 : loudness(clip, at) * volume
  if (Math.abs(media.volume - loud) > 0.005) media.volume = loud
  panTo(media, clip.pan ?? 0)
  const drift = Math.abs(media.currentTime - wanted)
  if (rate > 0 && !isStill) {
    // Browsers can refuse rates that are too high. Speed 4 in a film running at 8 is set to 16
    // instead of 32, and the check of the drift makes up for the rest by jumping.
    const together = Math.min(16, speed * rate)
    if (media.playbackRate !== together) media.playbackRate = together
    // While a jump is under way no other is started, or each drawing would begin it anew and it
    // might not finish.
    if (drift > mostDrift && !media.seeking) media.currentTime = wanted
    // `play` rejects when the browser doesn't allow it yet or a pause comes in between. The
    // element then stays paused, and the next drawing tries again.
    if (media.paused) void media.play().catch(() => undefined)
    return
  }
  // From here on the film stands or the clip is still: pause first, then go to the exact frame.
  if (!media.paused) media.pause()
  if (drift > halfFrame && !media.seeking) media.currentTime = wanted
}

/** `onChange` is told when there is something new to see. */
export function createClipElement(clip: VideoClip, files: MediaFiles, onChange: () => void): ClipElement {
  const box = document.createElement('div')
  const inner = document.createElement('div')
  const words = clip.type === 'text' ? document.createElement('span') : undefined
  const media = mediaElement(clip)
  // Sounds have nothing to see and get no canvas.
  const drawMedia =
    media instanceof HTMLVideoElement || media instanceof HTMLImageElement ? createClipCanvas(inner, media) : undefined
  let failed = false
  // Loading waits for an address, and `remove` may come in the meantime; this keeps a removed
  // element from starting to load.
  let isGone = false
  let retry: ReturnType<typeof setTimeout> | undefined
  let font = ''
  // Its sides are those of the picture, in whatever language somebody works.
  Object.assign(box.style, { position: 'absolute', pointerEvents: 'none', direction: 'ltr' })
  Object.assign(inner.style, whole, words && { display: 'flex', alignItems: 'center', justifyContent: 'center' })
  box.append(inner)
  if (words) inner.append(words)
  if (media) {
    // Has to be set before `src`. Without it, a file from another origin would taint the canvas,
    // and its pixels could not be read.
    media.crossOrigin = 'anonymous'
    Object.assign(media.style, whole)
    inner.append(media)
    // The waits are 0.5, 1, 2, 4 and 8 seconds, then four times 16, together 79.5. An address that
    // begins with `blob:` isn't tried again.
    let tries = 0
    const load = async () => {
      const address = clip.storageKey ? await files.addressOf(clip.storageKey) : clip.src
      if (isGone) return
      if (address) media.src = address
      else fail(address)
    }
    /** A colleague may still be sending the file, or the connection may be gone: it is looked for again. */
    const fail = (address: string | undefined) => {
      failed = true
      onChange()
      if (tries < mostTries && !address?.startsWith('blob:')) retry = setTimeout(load, 500 * 2 ** Math.min(5, tries++))
    }
    const arrive = () => {
      failed = false
      onChange()
    }
    // Films and sounds announce themselves with `loadeddata`, pictures with `load`; each element
    // fires only its own.
    media.addEventListener('loadeddata', arrive)
    media.addEventListener('load', arrive)
    // After a jump another frame is there, which a canvas shows only once it is drawn again.
    media.addEventListener('seeked', onChange)
    // An error without a `src` is no failed file: `remove` takes the attribute away before it
    // resets the element.
    media.addEventListener('error', () => {
      const address = media.getAttribute('src')
      if (address) fail(address)
    })
    void load()
  }

  return {
    box,
    media: media instanceof HTMLMediaElement ? media : undefined,
    shown: media,
    hasFailed: () => failed,
    draw(part, rate, resolution, scale) {
      // Place, look and words below are taken from this moved clip, while the clock follows the
      // clip as it is stored.
      const now = movedClip(part.clip, part.at)
      const place = now.transform ?? wholePicture
      // A file that failed is left alone until it has arrived, since there is nothing to play or
      // to seek in.
      if (media instanceof HTMLMediaElement && !failed) followClock(media, part, rate)
      // The size on the screen, for the animation: half the width of a 1920 film at a scale of
      // 0.25 is 240.
      const size = [
        (place.width / 100) * resolution.width * scale,
        (place.height / 100) * resolution.height * scale,
      ] as const
      // Whatever waits behind another clip is seen as it is, without coming in.
      const still: TransitionStyle = { opacity: now.opacity / 100 }
      const style = part.isStill
        ? still
        : mergeClipStyles(transitionStyleAt(now, part.at), animationStyleAt(now, part.at, ...size))
      // A clip that is still coming is hidden but stays in the page, so its file can load ahead.
      Object.assign(box.style, {
        left: `${place.x}%`,
        top: `${place.y}%`,
        width: `${place.width}%`,
        height: `${place.height}%`,
        zIndex: String(part.layer),
        visibility: part.isComing ? 'hidden' : 'visible',
        opacity: String(style.opacity),
        transform: scaledDepth(style.transform, resolution, scale),
        clipPath: style.clipPath ?? '',
        filter: scaledFilter(style.filter, scale),
      })
      // On the inner element, as one `transform` or `filter` would overwrite the other if both
      // sets shared the box.
      Object.assign(inner.style, {
        transform: `rotate(${place.rotation}deg) scale(${place.scaleX}, ${place.scaleY})`,
        filter: scaledFilter(filterString(now.filters), scale),
        clipPath: now.type === 'shape' ? (shapeClipPath(now.shapeType) ?? '') : '',
        backgroundColor: now.type === 'shape' ? (now.color ?? '') : '',
      })
      if (media) media.style.objectFit = now.isFrame ? 'cover' : (now.fitMode ?? 'contain')
      drawMedia?.(now, part.at, resolution, scale)
      if (words) {
        styleText(words, now, resolution)
        inner.style.justifyContent = { left: 'flex-start', center: 'center', right: 'flex-end' }[
          now.textAlign ?? 'center'
        ]
      }
      // The size is fixed at 1, so that larger letters don't load the font again. Whether other
      // scripts occur is part of it, since the first such letter may need another font.
      const wanted = words && `${fontOfWords(now, 1)} ${hasOtherScripts(now.text ?? '')}`
      if (wanted && font !== wanted) {
        font = wanted
        void loadFontOfWords(now)
      }
    },
    remove() {
      isGone = true
      clearTimeout(retry)
      // Pausing alone would keep the file in use; without `src`, `load` makes the element let go
      // of it.
      if (media instanceof HTMLMediaElement) {
        media.pause()
        media.removeAttribute('src')
        media.load()
      }
      box.remove()
    },
  }
}
