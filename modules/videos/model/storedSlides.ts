/*
 * Converts between a film edited as tracks and its stored form, in which each slide holds its own
 * elements. On the way out the order of a clip's track becomes the element's zIndex, while audio
 * tracks are kept whole. On the way back rows are rebuilt from those heights, and laidOutSlides
 * restores times and backgrounds. The ids and names of the visual tracks do not survive the round
 * trip.
 */
import { type KeyframeTracks, newTrack, type VideoClip, type VideoProject, type VideoTrack, wholePicture } from './film'
import { clipsOnSlide, type FilmSlide, laidOutSlides } from './slides'

type SlideElement = {
  id: string
  type: VideoClip['type']
  x: number
  y: number
  width: number
  height: number
  rotation: number
  opacity: number
  zIndex: number
  content: Partial<VideoClip>
  keyframeTracks?: KeyframeTracks
}

export type Slide = FilmSlide & { elements: SlideElement[]; thumbnail?: string }

/** A film in slides as it is stored. */
export type SlidesProject = Omit<VideoProject, 'slides' | 'tracks'> & {
  projectType: 'design'
  slides: Slide[]
  audioTracks: VideoTrack[]
}

/**
 * An edited film can have slides too, so audioTracks is what tells the two forms apart. Only the
 * presence of the keys is checked, not what they hold.
 */
export const isSlidesProject = (content: unknown): content is SlidesProject =>
  typeof content === 'object' && content !== null && 'slides' in content && 'audioTracks' in content

export function slidesProjectOf({ tracks, slides = [], ...film }: VideoProject): SlidesProject {
  const layers = new Map(tracks.map(({ id, order }) => [id, order]))
  const elementOf = ({ id, type, transform = wholePicture, keyframeTracks, ...clip }: VideoClip): SlideElement => {
    const { x, y, width, height, rotation } = transform
    const place = { x, y, width, height, rotation, opacity: clip.opacity, zIndex: layers.get(clip.trackId) ?? 0 }
    // The trackId is emptied because visual tracks are not stored; filmOfSlides fills in the id of
    // the new row.
    return { id, type, ...place, content: { ...clip, id, type, trackId: '', transform }, keyframeTracks }
  }
  return {
    ...film,
    projectType: 'design',
    slides: slides.map((slide) => ({
      ...slide,
      elements: clipsOnSlide({ tracks }, slide.id)
        .filter((clip) => clip.id !== `${slide.id} background`)
        .map(elementOf),
    })),
    audioTracks: tracks.filter(({ type }) => type === 'audio'),
  }
}

/** The same as it is edited: what lies on the same height of several slides shares a track. */
export function filmOfSlides({ slides, audioTracks, ...film }: SlidesProject): VideoProject {
  const rows = new Map<string, VideoTrack>()
  for (const { id: slideId, elements } of slides) {
    for (const { content, zIndex, id, type, x, y, width, height, rotation, opacity, keyframeTracks } of elements) {
      // Two on one height would push each other along.
      let order = zIndex
      // Two elements of one slide at height 2 end up in rows 2 and 3, while an element of another
      // slide at height 2 joins row 2.
      while (rows.get(String(order))?.clips.some((clip) => clip.slideId === slideId)) order++
      const row = rows.get(String(order)) ?? { ...newTrack([], 'video', ''), order }
      const transform = { ...wholePicture, ...content.transform, x, y, width, height, rotation }
      const common = { name: '', trimStart: 0, trimEnd: 0, startTime: 0, duration: 0, locked: false }
      // Later spreads win: defaults fill gaps in the content, and the element's own fields
      // override both. A start and duration of 0 are only placeholders until the film is laid out.
      const clip = { ...common, ...content, id, type, opacity, keyframeTracks, transform, slideId, trackId: row.id }
      rows.set(String(order), { ...row, clips: [...row.clips, clip] })
    }
  }
  // Strips elements and thumbnail, which the edited film does not carry on its slides.
  const plain = slides.map(({ id, name, duration, backgroundColor }) => ({ id, name, duration, backgroundColor }))
  const opened = { ...film, slides: plain, tracks: [...rows.values(), ...audioTracks] }
  return { ...opened, tracks: laidOutSlides(opened) }
}
