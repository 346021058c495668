/*
 * Waits for a click on the film and makes the colour found there the key colour of one clip.
 * `keying` holds the id of that clip, and nothing is rendered while it is undefined. A click is
 * turned from screen pixels into film pixels, then into the clip's unturned box, then into its
 * source picture, where a small square is read. A colour ends the picking with one change to the
 * film; where none is found it stays open for another try.
 */
import { type MouseEvent, useEffect } from 'react'
import { usualKey } from '~/modules/videos/effects/chromaKey'
import { fitted } from '~/modules/videos/effects/clipLayer'
import { createRenderCanvas } from '~/modules/videos/effects/renderCanvas'
import { changeClip } from '~/modules/videos/model/clipCommands'
import { findClip, type VideoClip, wholePicture } from '~/modules/videos/model/film'
import { boxOf, pictureOf } from '~/modules/videos/playing/clipCanvas'
import { movedClip } from '~/modules/videos/playing/sceneAt'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { useObservable } from '~/shared/editor/observable'

type Size = { width: number; height: number }
/** Wide enough for the grain of a camera. */
const reach = 5

type Point = { x: number; y: number }

/** Where a place of the film, in its pixels, is in the box of a clip. */
function placeInBox(clip: VideoClip, resolution: Size, { x, y }: Point): Point {
  // Undoes the clip's transform: measured from the middle of the box, turned back, then divided by
  // the scale. In a film 1000 wide, a box of 400 at x 25 has its middle at 450; a click at 550 is
  // 100 to the right of it, which at a scale of 2 and no rotation becomes 50 + 200 = 250.
  const place = clip.transform ?? wholePicture
  const box = boxOf(clip, resolution)
  const angle = (-place.rotation * Math.PI) / 180
  const across = x - (place.x / 100) * resolution.width - box.width / 2
  const down = y - (place.y / 100) * resolution.height - box.height / 2
  return {
    x: (across * Math.cos(angle) - down * Math.sin(angle)) / place.scaleX + box.width / 2,
    y: (across * Math.sin(angle) + down * Math.cos(angle)) / place.scaleY + box.height / 2,
  }
}

/** Whoever presses a key points at nothing: near its corner a picture shows what is behind somebody. */
const nearCorner = 0.03

/** The colour of a clip's own picture at a place of the film. */
function colorAt(clip: VideoClip, shown: HTMLElement | undefined, resolution: Size, place: Point | undefined) {
  // Only a video or an image has pixels to read here; other elements give no colour.
  const isShown = shown instanceof HTMLVideoElement || shown instanceof HTMLImageElement
  const picture = isShown ? pictureOf(shown) : undefined
  if (!picture) return undefined
  const seen = fitted(picture, boxOf(clip, resolution), clip.isFrame ? 'cover' : clip.fitMode, clip.focalPoint)
  const inBox = place && placeInBox(clip, resolution, place)
  // Shares of the fitted picture, from 0 to 1, which are then carried over to the part of the
  // source it was cut from.
  const left = inBox ? (inBox.x - seen.x) / seen.width : nearCorner
  const top = inBox ? (inBox.y - seen.y) / seen.height : nearCorner
  // A click beside the picture, such as on the margin of one that doesn't fill its box, has no
  // colour.
  if (left < 0 || left > 1 || top < 0 || top > 1) return undefined
  const { ctx } = createRenderCanvas(1, 1)
  // With a cut that begins at 100 and is 800 wide, a share of 0.25 is pixel 300. The square around
  // it, from 297.5 to 302.5, is drawn into a single pixel.
  const [fromX, fromY] = [seen.from.x + left * seen.from.width, seen.from.y + top * seen.from.height]
  ctx.drawImage(picture.source, fromX - reach / 2, fromY - reach / 2, reach, reach, 0, 0, 1, 1)
  const [r = 0, g = 0, b = 0] = ctx.getImageData(0, 0, 1, 1).data
  return { r, g, b }
}

/** Lies over the film while somebody is about to click the colour that shall go. */
export function KeyColorPicker() {
  const { t } = useTranslation('videos')
  const { content, player, keying, run } = useFilmEditor()
  const id = useObservable(keying)

  useEffect(() => {
    if (id === undefined) return undefined
    const stop = ({ key }: KeyboardEvent) => key === 'Escape' && keying.set(undefined)
    window.addEventListener('keydown', stop)
    return () => window.removeEventListener('keydown', stop)
  }, [id, keying])

  // Has to stay below the hooks, which must run in every render.
  if (id === undefined) return null
  const pick = ({ currentTarget, clientX, clientY, detail }: MouseEvent) => {
    const film = content.get()
    const clip = findClip(film, id)
    if (!clip) return
    const { left, top, width } = currentTarget.getBoundingClientRect()
    // Film pixels for each screen pixel, 2 for a film of 1920 shown 960 wide. It serves for the
    // height as well, since the canvas keeps the film's shape.
    const scale = film.resolution.width / width
    // A click that comes from a key has a `detail` of 0 and no useful position.
    const place = detail > 0 ? { x: (clientX - left) * scale, y: (clientY - top) * scale } : undefined
    // The clip is taken as it stands at this time, to match what is seen. The change below is made
    // to the stored clip and touches its key alone.
    const keyColor = colorAt(movedClip(clip, player.time.get()), player.mediaOf(id), film.resolution, place)
    if (!keyColor) return
    // Later ones win: settings the clip already has stay, and only the colour is replaced.
    const chromaKey = { ...usualKey, ...clip.chromaKey, keyColor }
    run(changeClip(film, id, { chromaKey }, text('videos:step.key', 'Remove a color')))
    keying.set(undefined)
  }
  return (
    <button
      type="button"
      // oxlint-disable-next-line jsx-a11y/no-autofocus -- it was asked for a moment ago, and Enter answers it
      autoFocus
      aria-label={t('key.clickColor', 'Click the color to remove')}
      onClick={pick}
      className="absolute inset-0 z-dock flex cursor-crosshair items-start justify-center p-3"
    >
      <span className="rounded-full bg-popover px-3 py-1 text-xs text-popover-foreground shadow-md">
        {t('key.clickColor', 'Click the color to remove')}
      </span>
    </button>
  )
}
