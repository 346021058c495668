import { ADTS, BlobSource, FLAC, Input, MATROSKA, MP3, MP4, OGG, QTFF, UrlSource, WAVE, WEBM } from 'mediabunny'
import type { VideoClip } from '~/modules/videos/model/film'

/** What browsers play. Each further one makes the files of the page larger. */
const formats = [MP4, QTFF, WEBM, MATROSKA, MP3, WAVE, OGG, ADTS, FLAC]

/** Whoever has no connection may get it back; what can't be reached with one is none to wait for. */
const getRetryDelay = (tries: number) => (navigator.onLine ? (tries < 4 ? 0.5 * 2 ** tries : null) : 3)

/** Of each file. A film may be made of many. */
const maxCacheSize = 16 * 1024 ** 2

export function openMedia(source: Blob | string, headers?: Record<string, string>): Input {
  const isOurs = typeof source === 'string' && source.includes('/functions/v1/')
  const from =
    typeof source === 'string'
      ? new UrlSource(source, { getRetryDelay, maxCacheSize, ...(isOurs && { requestInit: { headers } }) })
      : new BlobSource(source)
  return new Input({ source: from, formats })
}

/** Where the files of a film are found. All of it can be sent to a worker. */
export type MediaAddresses = {
  /** By their key or address. */
  files: Map<string, Blob | string>
  /** Of those that our server can fetch where pages may not. */
  proxies: Map<string, string>
  headers: Record<string, string>
}

export type MediaSources = Pick<MediaAddresses, 'headers'> & {
  of: (clip: VideoClip) => { key: string; source: Blob | string; proxied?: string }
}

export const sourcesOf = ({ files, proxies, headers }: MediaAddresses): MediaSources => ({
  headers,
  of({ storageKey, src = '' }) {
    const key = storageKey ?? src
    return { key, source: files.get(key) ?? key, proxied: proxies.get(key) }
  },
})
