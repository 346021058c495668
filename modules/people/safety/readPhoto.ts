import { compressImageForUpload } from '~/packages/core/files/compressImageForUpload'
import { dataUrlOf } from '~/packages/core/files/dataUrlOf'

/** A photo small enough to wait on a phone and to travel with what it belongs to. */
export async function readPhoto(file: File): Promise<string> {
  const small = await compressImageForUpload(file, { maxDimension: 1200, quality: 0.7 })
  return dataUrlOf(small?.file ?? file)
}
