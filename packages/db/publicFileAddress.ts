import { backendClient } from './backendClient'

/** Where a stored file is shown to everyone: without the host of this page, which the backend may not have tomorrow. */
export function publicFileAddress(bucket: string, path: string): string {
  const { publicUrl } = backendClient.storage.from(bucket).getPublicUrl(path).data
  return publicUrl.startsWith(`${location.origin}/`) ? publicUrl.slice(location.origin.length) : publicUrl
}
