import { shrinkPicture } from '~/packages/core/files/shrinkPicture'
import { backendClient } from '~/packages/db/backendClient'
import { publicFileAddress } from '~/packages/db/publicFileAddress'

/** Customers see the pictures too, on offers and in shops. */
const bucket = 'document-images'

/** Stores a picture of a product and answers its address. A photo comes in a size that fills any screen. */
export async function uploadProductImage(workspaceId: string, file: File): Promise<string> {
  const picture = (await shrinkPicture(file)) ?? file
  const ending = /\.(\w+)$/.exec(picture.name)?.[1]?.toLowerCase() ?? 'png'
  const path = `${workspaceId}/products/${crypto.randomUUID()}.${picture === file ? ending : 'jpg'}`
  const { error } = await backendClient.storage.from(bucket).upload(path, picture, { contentType: picture.type })
  if (error) throw error
  return publicFileAddress(bucket, path)
}
