/** One save of a design. */
export type DesignVersion = {
  version_number: number
  content_storage_key: string | null
  thumbnail_url: string | null
  created_by: string | null
  created_at: string
}

const pause = 10 * 60_000

/**
 * Where the work came to rest: the editor saves every few seconds, and nobody looks for most of that. A version stays if it
 * has a picture, or if its person then paused or handed over. The newest comes first, and at the end what stood there
 * before the first save.
 */
export function restingVersions(versions: DesignVersion[]): DesignVersion[] {
  return versions.filter((version, index) => {
    const next = versions[index - 1]
    return (
      !next ||
      version.version_number === 0 ||
      version.thumbnail_url !== null ||
      version.created_by !== next.created_by ||
      Date.parse(next.created_at) - Date.parse(version.created_at) > pause
    )
  })
}

/** A version without a picture looks like the one before it: a new one is made whenever the first page changed. */
export const pictureOf = (version: DesignVersion, versions: DesignVersion[]): string | undefined =>
  versions.slice(versions.indexOf(version)).find((one) => one.thumbnail_url)?.thumbnail_url ?? undefined
