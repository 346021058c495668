import type { VideoClip } from '~/modules/videos/model/film'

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
