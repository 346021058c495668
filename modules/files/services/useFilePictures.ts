import { useThumbnails } from '~/packages/core/files/useThumbnails'
import { storedFile, type LibraryFile } from './libraryFile'

export type PictureOf = (file: LibraryFile) => string | undefined

/** The small pictures of files in a list, once they are known. */
export function useFilePictures(files: LibraryFile[]): PictureOf {
  const urls = useThumbnails(files.flatMap((file) => storedFile(file).thumbKey ?? []))
  return (file) => {
    const { thumbKey } = storedFile(file)
    return (thumbKey ? urls[thumbKey] : file.thumbnail_url) ?? undefined
  }
}
