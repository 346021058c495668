import { saveBlobToDevice } from './saveBlobToDevice'

/** Saves files on the device; false where there are none. */
export async function saveFiles(files: { name: string; file: Blob }[]): Promise<boolean> {
  for (const { name, file } of files) {
    // A browser asks about several that come at once.
    // oxlint-disable-next-line no-await-in-loop
    await saveBlobToDevice(file, name)
  }
  return files.length > 0
}
