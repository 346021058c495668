import { readDrivePage, type DriveFile, type DriveType } from '~/packages/core/drives/driveFile'
import type { Drive } from './drive'

/** All that lies in a folder and in those below it, a page at a time, folders before what is in them. */
export async function* filesBelow(
  drive: Drive,
  type: DriveType,
  top: string,
): AsyncGenerator<(DriveFile & { folder: string })[]> {
  const folders = [top]
  for (const folder of folders) {
    let next: string | undefined
    do {
      // oxlint-disable-next-line no-await-in-loop -- each page names the next one
      const page = readDrivePage(await drive.list(folder, next), type)
      for (const { id, isFolder } of page.files) if (isFolder && !folders.includes(id)) folders.push(id)
      yield page.files.map((file) => ({ ...file, folder }))
      next = page.nextPageToken
    } while (next)
  }
}
