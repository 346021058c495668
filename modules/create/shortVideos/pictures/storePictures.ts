import { blobOfDataUrl } from '~/packages/core/files/blobOfDataUrl'
import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
import { publicFileAddress } from '~/packages/db/publicFileAddress'
import { store } from '~/packages/core/files/store'
import { downscaleImageForUpload } from '~/shared/drawing/media/downscaleImageForUpload'

const bucket = 'carousel-images'
/** In pixels: a square of 1080 still fits into what is twice as long as it is high. */
const longest = 2160

export const pictureAddress = (name: string): string => publicFileAddress(bucket, name)

/** The picture behind a local address, whole. Where it can't be read the address stays. */
export async function blobToDataUrl(address: string): Promise<string> {
  if (!address.startsWith('blob:')) return address
  try {
    return await dataUrlOf(await (await fetch(address)).blob())
  } catch (error) {
    console.warn('[blobToDataUrl]', error)
    return address
  }
}

/** A chosen picture, made smaller and whole, so that later steps don't need its file. */
export async function takePicture(file: File): Promise<string> {
  const address = URL.createObjectURL((await downscaleImageForUpload(file, longest)) ?? file)
  return blobToDataUrl(address).finally(() => URL.revokeObjectURL(address))
}

export type UploadedPicture = { originalUrl: string; storedUrl: string; name?: string }

/**
 * Stores pictures below two folders, one after the other. The second folder is new each time: everybody may read the bucket, and
 * the names in it can be guessed. What could not be stored keeps its address.
 */
export async function uploadImages(urls: string[], workspaceId: string, folder: string): Promise<UploadedPicture[]> {
  const stored: UploadedPicture[] = []
  for (const [index, url] of urls.entries()) {
    if (!/^(blob|data):/.test(url)) {
      stored.push({ originalUrl: url, storedUrl: url })
      continue
    }
    try {
      // oxlint-disable no-await-in-loop -- one after the other, in the order of the slides
      const picture = url.startsWith('data:') ? blobOfDataUrl(url) : await (await fetch(url)).blob()
      const name = `${workspaceId}/${folder}/slide-${index + 1}.${picture.type.split('/')[1] ?? 'jpg'}`
      await store(name, picture, bucket)
      // oxlint-enable no-await-in-loop
      stored.push({ originalUrl: url, storedUrl: pictureAddress(name), name })
    } catch (error) {
      console.warn('Error uploading image:', error)
      stored.push({ originalUrl: url, storedUrl: url })
    }
  }
  return stored
}
