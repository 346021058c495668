import { resolveStorageKeys } from '~/packages/core/files/signedUrls'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

const thumbOf = (metadata: Json) => {
  const { thumbKey } = jsonObject(metadata)
  return typeof thumbKey === 'string' ? thumbKey : undefined
}

/** Addresses of the small pictures that lie beside stored files. */
export async function filePictures(files: { metadata: Json }[]): Promise<(metadata: Json) => string | undefined> {
  const pictures = await resolveStorageKeys(files.flatMap(({ metadata }) => thumbOf(metadata) ?? []))
  return (metadata) => pictures[thumbOf(metadata) ?? ''] ?? undefined
}
