import { queryOptions } from '@tanstack/react-query'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { compressImageForUpload } from '~/packages/core/files/compressImageForUpload'
import { resolveStorageKeys } from '~/packages/core/files/signedUrls'
import { queuedUploads, queueUpload, removeUpload } from '~/packages/core/offline/uploadQueue'
import { currentOrigin } from '~/packages/core/offline/writeQueue'
import { backendClient } from '~/packages/db/backendClient'

const bucket = 'safety-photos'

/** What a photo belongs to. Whoever sees that record sees it. */
export type PhotoPlace = { table: 'plotvex_incidents' | 'plotvex_inspections' | 'plotvex_actions'; id: string }

/** Stores a photo once, or keeps it in this browser until there is reception. Answers its path. */
export async function storePhoto(file: File, { table, id }: PhotoPlace): Promise<string> {
  const small = await compressImageForUpload(file, { maxDimension: 1600, quality: 0.75 })
  const photo = small?.file ?? file
  const origin = currentOrigin()
  const path = `${origin.tenantId}/${table}/${id}/${crypto.randomUUID()}`
  const { error } = await backendClient.storage.from(bucket).upload(path, photo, { contentType: photo.type })
  if (error && !isNetworkFailure(error)) throw error
  if (error) await queueUpload({ bucket, path, blob: photo, contentType: photo.type, upsert: false, ...origin })
  return path
}

const waiting = async (path: string) => (await queuedUploads()).find((one) => one.path === path)

/** A photo that nobody has sent yet is not sent at all. */
export async function forgetPhoto(path: string): Promise<void> {
  const upload = await waiting(path)
  if (upload) await removeUpload(upload.id)
}

/** The address of a photo, also of one that still waits on this device. Older ones are addresses themselves. */
export const photoQuery = (path: string) =>
  queryOptions({
    queryKey: ['safety-photo', path],
    queryFn: async () => {
      if (path.startsWith('data:image/')) return path
      const upload = await waiting(path).catch(() => undefined)
      if (upload) return URL.createObjectURL(upload.blob)
      return (await resolveStorageKeys([path], bucket))[path] ?? null
    },
    networkMode: 'always',
    staleTime: 3600_000,
  })
