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

/** Removes the photos that a person has had, also from mails that were sent. */
export async function removePhotos(userId: string): Promise<void> {
  const { data, error } = await bucket.list(userId, { limit: 1000 })
  if (error) throw error
  if (data.length > 0) await bucket.remove(data.map(({ name }) => `${userId}/${name}`))
}
