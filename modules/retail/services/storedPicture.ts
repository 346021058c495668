import { backendAddress } from '~/packages/db/backendSettings'

/** Where a picture lies in the storage; undefined where its address can be shown as it is. */
export function storedPicture(url: string): { bucket: string; key: string } | undefined {
  if (url.includes('token=') || url.includes('/object/public/')) return undefined
  const isElsewhere = /^(https?:|data:|blob:)/.test(url) && !url.startsWith(backendAddress)
  if (isElsewhere) return undefined
  const [, bucket, key] = /\/object\/(?:sign\/|authenticated\/)?([^/?]+)\/([^?]+)/.exec(url) ?? []
  return bucket && key ? { bucket, key: decodeURIComponent(key) } : undefined
}
