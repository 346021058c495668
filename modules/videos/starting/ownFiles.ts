/*
 * Replaces the addresses in a film's clips with storage keys and adds the files behind them to the
 * film's media. withOwnFiles gathers the distinct addresses, lets mediaOf settle them one by one,
 * and then rewrites the clips from the results. One failure rejects the whole call, so a half
 * rewritten film is never returned.
 */
import { keepForFilm } from '~/modules/videos/media/mediaFiles'
import { clipsOf, type FilmMedia, mediaKindOf, type VideoClip, type VideoProject } from '~/modules/videos/model/film'
import { userAssetStorageKey } from '~/packages/core/files/userAssetStorageKey'
import { backendAddress } from '~/packages/db/backendSettings'
import { getOmnarSession } from '~/packages/db/sessionStore'

/**
 * A storageKey can itself hold an address: "blob:…" and "/cup.jpg" count as one, "cup.jpg" does
 * not.
 */
const isAddress = (key: string | undefined): key is string => /^(https?:|blob:|data:|\/)/.test(key ?? '')
const addressIn = ({ storageKey, src }: VideoClip) => [storageKey, src].find(isAddress)

const endings = { video: '.mp4', audio: '.mp3', image: '.jpg' }

/** Addresses of our own end soon, or lie in this browser alone. */
const isOurs = (address: string) => {
  // Relative addresses resolve against the current page. Blob and data addresses do not start with
  // http, so they count as ours whatever their origin.
  const { protocol, origin } = new URL(address, location.href)
  return (
    !protocol.startsWith('http') || [location.origin, new URL(backendAddress, location.href).origin].includes(origin)
  )
}

/**
 * A foreign address is not fetched here: it gets a new storage key and stays on record as the
 * source. One of ours is read at once and kept as a file.
 */
async function mediaOf(clip: VideoClip, address: string): Promise<FilmMedia> {
  const type = mediaKindOf(clip) as FilmMedia['type']
  if (!isOurs(address)) {
    const storageKey = userAssetStorageKey(getOmnarSession()?.user_id ?? '', `${clip.name}${endings[type]}`)
    return { storageKey, type, name: clip.name, duration: clip.originalDuration, source: address }
  }
  const answer = await fetch(address)
  if (!answer.ok) throw new Error(`${clip.name} could not be read (${answer.status})`)
  const file = await answer.blob()
  // A type that does not match the clip is replaced, so a video served as application/octet-stream
  // becomes video/mp4. The ending comes from the type without its parameters:
  // "audio/webm;codecs=opus" gives "webm".
  const kind = file.type.startsWith(type) ? file.type : `${type}/mp4`
  const kept = await keepForFilm(new File([file], `${clip.name}.${kind.split('/')[1]?.split(';')[0]}`, { type: kind }))
  if (!kept) throw new Error(`${clip.name} is no film, picture or sound`)
  return kept
}

/** The same film with files of its own in place of addresses, which would end or belong to somebody else. */
export async function withOwnFiles<Film extends VideoProject>(film: Film): Promise<Film> {
  // Keyed by address, so a file used by several clips is settled once, under the name of the last
  // of them.
  const shown = new Map(clipsOf(film).flatMap((clip) => (addressIn(clip) ? [[addressIn(clip), clip] as const] : [])))
  const media = new Map<string, FilmMedia>()
  for (const [address, clip] of shown) {
    // oxlint-disable-next-line no-await-in-loop -- one after the other, as they may be large
    if (address) media.set(address, await mediaOf(clip, address))
  }
  const tracks = film.tracks.map((track) => ({
    ...track,
    clips: track.clips.map((clip) => {
      // Clips without an address pass through unchanged. For the others src is cleared, which
      // leaves the storage key as the only reference.
      const own = media.get(addressIn(clip) ?? '')
      return own ? { ...clip, storageKey: own.storageKey, src: undefined } : clip
    }),
  }))
  return { ...film, tracks, media: [...(film.media ?? []), ...media.values()] }
}
