import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

/** One save of a design. */
export type DesignVersion = {
  version_number: number
  /** The kind of project, as it was saved. */
  project_type: string | null
  content_storage_key: string | null
  thumbnail_url: string | null
  created_by: string | null
  created_at: string
  settings?: Json
}

/** Of the work from before an earlier version came back. */
export const isKept = ({ settings }: DesignVersion) => jsonObject(settings).isKept === true

const tenMinutesOf = ({ created_at }: DesignVersion) => Math.floor(Date.parse(created_at) / 600_000)

/**
 * Where the work came to rest: the editor saves every few seconds, and nobody looks for most of that. Of ten minutes in one
 * hand the last version stays, and always the first of all; the server removes the others in a while. The newest comes first.
 */
export function restingVersions(versions: DesignVersion[]): DesignVersion[] {
  return versions.filter((version, index) => {
    const next = versions[index - 1]
    return (
      !next ||
      version.version_number <= 1 ||
      isKept(version) ||
      version.created_by !== next.created_by ||
      tenMinutesOf(version) !== tenMinutesOf(next)
    )
  })
}

/** A version without a picture looks like the one before it: a new one is made whenever the first page changed. */
export const pictureOf = (version: DesignVersion, versions: DesignVersion[]): string | undefined =>
  versions.slice(versions.indexOf(version)).find((one) => one.thumbnail_url)?.thumbnail_url ?? undefined

/** How many parts a version has, where that is known. */
export const partsOf = ({ settings }: DesignVersion): number | undefined => {
  const { parts } = jsonObject(settings)
  return typeof parts === 'number' ? parts : undefined
}
