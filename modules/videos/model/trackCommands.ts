import { text } from '~/packages/core/text'
import type { FilmChange } from './clipCommands'
import { inRowOrder, type VideoClip, type VideoProject } from './film'

/** Brings a track one row up or down among those of its kind: what stands higher lies over the others. */
export function moveTrack(film: VideoProject, id: string, by: -1 | 1): FilmChange | null {
  const kind = film.tracks.find((track) => track.id === id)?.type
  const rows = inRowOrder(film.tracks).filter(({ type }) => type === kind)
  const from = rows.findIndex((track) => track.id === id)
  const other = rows[from + by]
  const moved = rows[from]
  if (!moved || !other) return null
  const next = rows.with(from, other).with(from + by, moved)
  // Old films may have given two of them the same place.
  const places = rows.map(({ order }) => order)
  const top = Math.max(...places)
  const isClear = new Set(places).size === places.length
  const orders = new Map(next.map((track, row) => [track.id, isClear ? (places[row] ?? 0) : top + rows.length - row]))
  const tracks = film.tracks.map((track) => ({ ...track, order: orders.get(track.id) ?? track.order }))
  return { label: text('videos:step.moveTrack', 'Move track'), film: { tracks } }
}

const areSame = (before: VideoClip[], after: VideoClip[] | undefined): boolean =>
  before === after ||
  (before.length === after?.length &&
    before.every((clip, place) => clip === after[place] || JSON.stringify(clip) === JSON.stringify(after[place])))

/** Whether a change reaches into a locked track. Another size of the film moves all that is in it. */
export function touchesLocked(before: VideoProject, after: VideoProject): boolean {
  if (before.resolution !== after.resolution) return false
  const now = new Map(after.tracks.map((track) => [track.id, track.clips]))
  return before.tracks.some(
    ({ id, type, locked, clips }) =>
      // What is on slides lies in tracks that nobody sees.
      locked && (!before.slides || type === 'audio') && !areSame(clips, now.get(id)),
  )
}
