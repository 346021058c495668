import { ruledLike } from '~/packages/core/templates/rules/filmRules'
import { pushed } from './arranging'
import { clipsOf, type VideoClip, type VideoTrack } from './film'

/** The sound that was split off a film and still belongs to it. */
export const soundOf = (tracks: VideoTrack[], { linkId, type }: VideoClip): VideoClip | undefined =>
  linkId && type !== 'audio'
    ? clipsOf({ tracks }).find((one) => one.linkId === linkId && one.type === 'audio')
    : undefined

/** The tracks with a copy of the sound of a film, for a copy of that film with this link. */
export const withCopiedSound = (tracks: VideoTrack[], film: VideoClip, linkId: string | undefined): VideoTrack[] => {
  const sound = linkId && soundOf(tracks, film)
  if (!sound) return tracks
  const copy = { ...sound, id: crypto.randomUUID(), ...ruledLike(sound), linkId }
  return tracks.map((track) => (track.clips.includes(sound) ? { ...track, clips: [...track.clips, copy] } : track))
}

/** Linked sound goes wherever its film goes, and with it. */
export function followLinks(before: VideoTrack[], after: VideoTrack[]): VideoTrack[] {
  const films = new Map(
    clipsOf({ tracks: after }).flatMap((clip) => (clip.linkId && clip.type !== 'audio' ? [[clip.linkId, clip]] : [])),
  )
  const hadFilm = new Set(
    clipsOf({ tracks: before }).flatMap(({ linkId, type }) => (linkId && type !== 'audio' ? [linkId] : [])),
  )
  if (films.size === 0 && hadFilm.size === 0) return after
  return after.map((track) => {
    if (track.type !== 'audio' || !track.clips.some(({ linkId }) => linkId)) return track
    const clips = track.clips.flatMap((clip) => {
      const film = films.get(clip.linkId ?? '')
      if (!film) return clip.linkId && hadFilm.has(clip.linkId) ? [] : [clip]
      const { startTime, duration, trimStart, trimEnd, playbackRate } = film
      return { ...clip, startTime, duration, trimStart, trimEnd, playbackRate }
    })
    return { ...track, clips: pushed(clips) }
  })
}
