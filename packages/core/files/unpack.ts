import type { UnzipFileInfo, Unzipped } from 'fflate'

/** More than any honest file unpacks to, holds, or lays into each other. */
const largest = 600 * 1024 * 1024
const mostEntries = 20_000
const deepest = 32

/** An archive that would fill the memory of whoever opens it. */
export class TooMuch extends Error {
  override name = 'TooMuch'
}

/**
 * The files of an archive from outside, beside the page. Throws for one that is damaged, and `TooMuch` before anything is
 * unpacked that is larger than it seems. Archives within it stay packed.
 */
export async function unpack(
  archive: Blob,
  { isWanted = () => true, most = largest }: { isWanted?: (name: string) => boolean; most?: number } = {},
): Promise<Unzipped> {
  const { unzip } = await import('fflate')
  const bytes = new Uint8Array(await archive.arrayBuffer())
  let size = 0
  let count = 0
  const filter = ({ name, originalSize }: UnzipFileInfo) => {
    count += 1
    if (isWanted(name)) size += originalSize
    if (size > most || count > mostEntries || name.split('/').length > deepest) throw new TooMuch(`${name} is too much`)
    return isWanted(name)
  }
  return new Promise((resolve, reject) => {
    unzip(bytes, { filter }, (error, files) => (error ? reject(error) : resolve(files)))
  })
}
