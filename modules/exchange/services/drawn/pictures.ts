/*
 * Turns addresses into picture files with their natural size, sharing one promise per address and
 * remembering which failed.
 */
import { fetchFile } from '~/shared/drawing/media/fetchFile'
import { openImage } from './openImage'

export type LoadedPicture = { file: Blob; width: number; height: number }

/** The pictures of a file, each fetched once. Those that don't come are counted, and the rest goes on. */
export function createPictures() {
  const loading = new Map<string, Promise<LoadedPicture | undefined>>()
  const missing = new Set<string>()

  async function fetchPicture(address: string): Promise<LoadedPicture | undefined> {
    try {
      const file = await (await fetchFile(address)).blob()
      const { naturalWidth: width, naturalHeight: height } = await openImage(file)
      return { file, width, height }
    } catch (error) {
      console.warn('A picture is missing:', error)
      missing.add(address)
      return undefined
    }
  }
  return {
    load(address: string) {
      const known = loading.get(address) ?? fetchPicture(address)
      // The promise is kept, not its result, so a second call during loading joins the first. A
      // failure is kept too: later calls get undefined without another try.
      loading.set(address, known)
      return known
    },
    missing: () => missing.size,
  }
}

export type Pictures = ReturnType<typeof createPictures>
