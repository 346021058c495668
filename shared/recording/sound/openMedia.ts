import { ADTS, BlobSource, FLAC, Input, MATROSKA, MP3, MP4, OGG, QTFF, UrlSource, WAVE, WEBM } from 'mediabunny'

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
