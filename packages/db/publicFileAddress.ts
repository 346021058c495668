import { backendAddress } from './backendSettings'

/** Where a stored file is shown to everyone: without the host of this page, which the backend may not have tomorrow. */
export function publicFileAddress(bucket: string, path: string): string {
  const address = encodeURI(`${backendAddress}/storage/v1/object/public/${bucket}/${path}`)
  return address.startsWith(`${location.origin}/`) ? address.slice(location.origin.length) : address
}
