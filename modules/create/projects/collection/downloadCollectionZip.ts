import { fileNameOf } from '~/shared/files/fileNameOf'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { zipOf } from '~/shared/files/zipOf'
import type { ProjectFile } from '~/shared/nav/feature'

/** Saves files as one ZIP, and answers how many it holds. */
export async function downloadCollectionZip(files: ProjectFile[], collectionName: string): Promise<number> {
  if (files.length === 0) return 0
  await saveBlobToDevice(await zipOf(files), `${fileNameOf(collectionName, 'collection')}.zip`)
  return files.length
}
