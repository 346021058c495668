import { promisify } from 'node:util'
import { inflate } from 'node:zlib'

const unpack = promisify(inflate)
/** What a book of a thousand pages says of its objects. Reading more takes seconds. */
const mostBytes = 40_000_000
/** Small ones take ten times as long, while others wait for the database. */
const chunkSize = 262_144

/**
 * Whether the objects of a PDF take too much once they are unpacked. Each signed paper reads them all; pages and pictures stay
 * packed.
 */
export async function unpacksToMuch(file: Buffer, most = mostBytes): Promise<boolean> {
  let size = 0
  for (const kind of ['/ObjStm', '/XRef']) {
    for (let at = file.indexOf(kind); at >= 0;) {
      const start = file.indexOf('stream', at)
      const end = file.indexOf('endstream', start + 6)
      if (start < 0 || end < 0) break
      const about = file.toString('latin1', Math.max(0, at - 300), start)
      const packings = about.slice(about.lastIndexOf('obj') + 3).match(/FlateDecode/g)?.length ?? 0
      // A line ends behind the word.
      let bytes = file.subarray(start + (file[start + 6] === 13 ? 8 : 7), end)
      try {
        for (let count = 0; count < packings; count++) {
          // oxlint-disable-next-line no-await-in-loop -- in steps, so that they take little memory
          bytes = await unpack(bytes, { maxOutputLength: most - size, chunkSize })
          size += bytes.length
        }
      } catch (error) {
        if ((error as NodeJS.ErrnoException).code === 'ERR_BUFFER_TOO_LARGE') return true
      }
      if (size >= most) return true
      at = file.indexOf(kind, end)
    }
  }
  return false
}
