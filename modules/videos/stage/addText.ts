import { addOver, type TrackNames } from '~/modules/videos/model/addCommands'
import type { FilmChange } from '~/modules/videos/model/clipCommands'
import {
  type ClipTransform,
  clipsOf,
  endOf,
  findClip,
  type VideoClip,
  type VideoProject,
} from '~/modules/videos/model/film'
import { seenPlace } from '~/modules/videos/rendering/wordLines'
import type { FilmEditor } from '~/modules/videos/screen/filmEditor'
import { goOnAtStage } from '~/shared/editor/frame/goOnAtStage'

type Place = Pick<ClipTransform, 'x' | 'y' | 'width' | 'height'>

/** In percents of the height. */
const gap = 2

const areApart = (one: Place, other: Place) =>
  one.y + one.height <= other.y ||
  other.y + other.height <= one.y ||
  one.x + one.width <= other.x ||
  other.x + other.width <= one.x

/** The nearest free height for something, below the others or above them; its own where there is no room. */
export function freeOf(place: Place, others: Place[]): number {
  const heights = others.flatMap(({ y, height }) => [y + height + gap, y - gap - place.height])
  const free = [place.y, ...heights].filter(
    (y) => y >= 0 && y + place.height <= 100 && others.every((other) => areApart({ ...place, y }, other)),
  )
  return free.toSorted((one, other) => Math.abs(one - place.y) - Math.abs(other - place.y))[0] ?? place.y
}

/** Adds a text whose words are written at once: both are one step of undo. */
export function beginText(editor: FilmEditor, change: FilmChange, isSample = false): void {
  const { content, chosen, writing, runLive, settle } = editor
  settle()
  runLive(change)
  goOnAtStage()
  const clip = findClip(content.get(), change.chosen ?? undefined)
  if (!clip) return
  writing.set({ id: clip.id, isSample })
  // Whoever chooses something else before its field is there doesn't write in it.
  const stop = chosen.subscribe(() => {
    stop()
    writing.set(undefined)
  })
}

/** Adds a text where no other is seen at that time. */
export function addText(film: VideoProject, clip: VideoClip, at: number, names: TrackNames): FilmChange {
  const { resolution } = film
  const end = film.slides ? at + 1 : at + clip.duration
  const others = clipsOf(film).filter((one) => one.type === 'text' && one.startTime < end && endOf(one) > at)
  const place = seenPlace(clip, resolution)
  const y = freeOf(
    place,
    others.map((one) => seenPlace(one, resolution)),
  )
  return addOver(film, { ...clip, transform: { ...place, y } }, at, names)
}
