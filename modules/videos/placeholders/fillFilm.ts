import { fillWords, writtenTags } from '~/shared/editor/placeholders/writtenTags'
import { clipsOf, type VideoClip, type VideoProject } from '~/modules/videos/model/film'
import type { FilledPlaces } from '~/shared/brand/filledPlaces'

const textOf = (places: FilledPlaces, tag: string) => places[tag]?.text?.trim() || undefined

/** `rest` stands for what has no value; without it the tag stays, so that people see what is missing. */
function fillClip(clip: VideoClip, places: FilledPlaces, rest?: string): VideoClip {
  const { placeholder, type, text = '' } = clip
  if (type === 'text') {
    const whole = placeholder && textOf(places, placeholder.tag)
    const words = whole ?? fillWords(text, (tag) => textOf(places, tag) ?? rest)
    return words === text ? clip : { ...clip, text: words.trim(), wordsBefore: text }
  }
  if (placeholder?.kind === 'color') return { ...clip, color: textOf(places, placeholder.tag) ?? clip.color }
  const picture = placeholder && places[placeholder.tag]?.picture
  // An empty frame is only for those who can fill it.
  if (!picture) return placeholder && rest !== undefined && !clip.storageKey ? { ...clip, opacity: 0 } : clip
  const { storageKey, address: src } = picture
  const file = { storageKey, src: storageKey ? undefined : src }
  if (placeholder.kind === 'video')
    return { ...clip, ...file, type: 'video', fitMode: 'contain', volume: 100, playbackRate: 1, shapeType: undefined }
  const isPlain = type === 'image' || (clip.shapeType ?? 'rectangle') === 'rectangle'
  // A logo is shown whole, in the place that was kept for it.
  return isPlain
    ? { ...clip, ...file, type: 'image', fitMode: 'contain', isFrame: undefined, shapeType: undefined }
    : { ...clip, ...file, isFrame: true, mediaType: 'image' }
}

/** The film as people see it: with the values of named places. */
export function fillFilm(film: VideoProject, places: FilledPlaces, rest?: string): VideoProject {
  const isMeant = ({ placeholder, text }: VideoClip) => placeholder !== undefined || text?.includes('{{')
  if (!clipsOf(film).some(isMeant)) return film
  const tracks = film.tracks.map((track) =>
    track.clips.some(isMeant) ? { ...track, clips: track.clips.map((clip) => fillClip(clip, places, rest)) } : track,
  )
  return { ...film, tracks }
}

/** The names of places that the film shows and that have no value yet. */
export function emptyPlaces({ tracks }: Pick<VideoProject, 'tracks'>, places: FilledPlaces): string[] {
  const seen = clipsOf({ tracks: tracks.filter(({ visible }) => visible) })
  const tags = seen.flatMap(({ type, text, placeholder }) => {
    if (placeholder && type !== 'text') {
      const place = places[placeholder.tag]
      return (placeholder.kind === 'color' ? place?.text : place?.picture) ? [] : [placeholder.tag]
    }
    if (placeholder && textOf(places, placeholder.tag)) return []
    return writtenTags(text).flatMap(({ tag }) => (textOf(places, tag) ? [] : [tag]))
  })
  return [...new Set(tags)].map((tag) => places[tag]?.name ?? tag.replaceAll('_', ' '))
}
