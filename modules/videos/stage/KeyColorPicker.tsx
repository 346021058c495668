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

/** The colour of a clip's own picture at a place of the film, in its pixels. */
function colorAt(clip: VideoClip, shown: HTMLElement | undefined, resolution: Size, x: number, y: number) {
  const isShown = shown instanceof HTMLVideoElement || shown instanceof HTMLImageElement
  const picture = isShown ? pictureOf(shown) : undefined
  if (!picture) return undefined
  const place = clip.transform ?? wholePicture
  const box = boxOf(clip, resolution)
  const middle = {
    x: (place.x / 100) * resolution.width + box.width / 2,
    y: (place.y / 100) * resolution.height + box.height / 2,
  }
  const angle = (-place.rotation * Math.PI) / 180
  const [across, down] = [x - middle.x, y - middle.y]
  const inBox = {
    x: (across * Math.cos(angle) - down * Math.sin(angle)) / place.scaleX + box.width / 2,
    y: (across * Math.sin(angle) + down * Math.cos(angle)) / place.scaleY + box.height / 2,
  }
  const seen = fitted(picture, box, clip.isFrame ? 'cover' : clip.fitMode, clip.focalPoint)
  const [left, top] = [(inBox.x - seen.x) / seen.width, (inBox.y - seen.y) / seen.height]
  if (left < 0 || left > 1 || top < 0 || top > 1) return undefined
  const { ctx } = createRenderCanvas(1, 1)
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

  if (id === undefined) return null
  const pick = ({ currentTarget, clientX, clientY }: MouseEvent) => {
    const film = content.get()
    const clip = findClip(film, id)
    const { left, top, width } = currentTarget.getBoundingClientRect()
    const scale = film.resolution.width / width
    const keyColor =
      clip &&
      colorAt(
        movedClip(clip, player.time.get()),
        player.mediaOf(id),
        film.resolution,
        (clientX - left) * scale,
        (clientY - top) * scale,
      )
    if (!clip || !keyColor) return
    const chromaKey = { ...usualKey, ...clip.chromaKey, keyColor }
    run(changeClip(film, id, { chromaKey }, text('videos:step.key', 'Remove a colour')))
    keying.set(undefined)
  }
  return (
    <button
      type="button"
      aria-label={t('key.clickColor', 'Click the colour that shall go')}
      onClick={pick}
      className="absolute inset-0 z-dock flex cursor-crosshair items-start justify-center p-3"
    >
      <span className="rounded-full bg-popover px-3 py-1 text-xs text-popover-foreground shadow-md">
        {t('key.clickColor', 'Click the colour that shall go')}
      </span>
    </button>
  )
}
