import { Zip, ZipDeflate, ZipPassThrough } from 'fflate'
import { fileNameOf } from './fileNameOf'

type NamedFile = { name: string; file: Blob }

/** Packing these again would take long and save nothing. */
const isPacked = ({ type }: Blob) => /^(image\/(?!svg)|video|audio)|zip|officedocument/.test(type)

/** Files in one, under the names that they have. */
export async function zipNamed(files: NamedFile[]): Promise<Blob> {
  const parts: BlobPart[] = []
  const archive = new Zip((error, part) => {
    if (error) throw error
    parts.push(part as Uint8Array<ArrayBuffer>)
  })
  for (const { name, file } of files) {
    const entry = isPacked(file) ? new ZipPassThrough(name) : new ZipDeflate(name)
    archive.add(entry)
    // One at a time, so that only one of them lies in memory twice.
    entry.push(new Uint8Array(await file.arrayBuffer()), true)
  }
  archive.end()
  return new Blob(parts, { type: 'application/zip' })
}

/** The same, each numbered by its place: two of the same name stay apart. */
export const zipOf = (files: NamedFile[]): Promise<Blob> =>
  zipNamed(
    files.map(({ name, file }, index) => ({
      name: `${String(index + 1).padStart(2, '0')}-${fileNameOf(name, 'file')}`,
      file,
    })),
  )
