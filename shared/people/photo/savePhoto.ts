import { backendClient } from '~/packages/db/backendClient'
import type { PhotoCrop } from './photoCrop'
import { squarePicture } from './squarePicture'

const bucket = backendClient.storage.from('avatars')

export const mostPhotoBytes = 10 * 1024 * 1024

/** Stores a photo of the person, and answers its address. */
export async function uploadAvatar(userId: string, photo: File, crop: PhotoCrop): Promise<string> {
  const path = `${userId}/avatar-${Date.now()}.jpg`
  const { error } = await bucket.upload(path, await squarePicture(photo, crop), { contentType: 'image/jpeg' })
  if (error) throw error
  return bucket.getPublicUrl(path).data.publicUrl
}

/** Removes a former photo, once nobody is shown it any more. */
export async function removePhoto(userId: string, address: string | null): Promise<void> {
  const [, path] = address?.split('/avatars/') ?? []
  if (path?.startsWith(`${userId}/`)) await bucket.remove([path])
}
