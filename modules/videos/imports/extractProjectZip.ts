export type ProjectZipContents = {
  prprojFile: File | null
  mediaFiles: File[]
  totalFiles: number
  /** Neither project nor media. */
  skippedFiles: string[]
}

const types: Record<string, string | undefined> = {
  mp4: 'video/mp4',
  m4v: 'video/mp4',
  mov: 'video/quicktime',
  avi: 'video/x-msvideo',
  mkv: 'video/x-matroska',
  webm: 'video/webm',
  mxf: 'video/mxf',
  wmv: 'video/x-ms-wmv',
  flv: 'video/x-flv',
  mpg: 'video/mpeg',
  mpeg: 'video/mpeg',
  mp3: 'audio/mpeg',
  wav: 'audio/wav',
  aac: 'audio/aac',
  m4a: 'audio/mp4',
  ogg: 'audio/ogg',
  weba: 'audio/webm',
  flac: 'audio/flac',
  wma: 'audio/x-ms-wma',
  aiff: 'audio/aiff',
  aif: 'audio/aiff',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  png: 'image/png',
  gif: 'image/gif',
  webp: 'image/webp',
  bmp: 'image/bmp',
  tif: 'image/tiff',
  tiff: 'image/tiff',
  svg: 'image/svg+xml',
}

type Entry = { path: string; method: number; packed: number; size: number; at: number }

const broken = () => new Error('The ZIP file is damaged or not complete.')
const largestProject = 500 * 1024 ** 2
const longestEnd = 65_557

/** The list of files at the end of an archive. Nothing else of it is read. */
async function readEntries(file: Blob): Promise<Entry[]> {
  const from = Math.max(0, file.size - longestEnd)
  const tail = new DataView(await file.slice(from).arrayBuffer())
  let end = tail.byteLength - 22
  while (end >= 0 && tail.getUint32(end, true) !== 0x06_05_4b_50) end--
  if (end < 0) throw broken()
  const [length, start] = [tail.getUint32(end + 12, true), tail.getUint32(end + 16, true)]
  const list = new DataView(await file.slice(start, start + length).arrayBuffer())
  const entries: Entry[] = []
  for (let at = 0; at + 46 <= list.byteLength && list.getUint32(at, true) === 0x02_01_4b_50;) {
    const [name, extra, comment] = [28, 30, 32].map((place) => list.getUint16(at + place, true)) as [
      number,
      number,
      number,
    ]
    entries.push({
      path: new TextDecoder().decode(new Uint8Array(list.buffer, at + 46, name)),
      method: list.getUint16(at + 10, true),
      packed: list.getUint32(at + 20, true),
      size: list.getUint32(at + 24, true),
      at: list.getUint32(at + 42, true),
    })
    at += 46 + name + extra + comment
  }
  return entries
}

/** Lets no more through than the archive has announced: a small file may unpack to any size. */
function limited(most: number): TransformStream<Uint8Array, Uint8Array> {
  let size = 0
  return new TransformStream({
    transform(piece, out) {
      size += piece.length
      if (size > most) throw broken()
      out.enqueue(piece)
    },
  })
}

/** What is stored as it is stays a part of the archive on disk; the rest goes through piece by piece. */
async function unpack(file: Blob, { path, method, packed, size, at }: Entry, type: string): Promise<File> {
  const head = new DataView(await file.slice(at, at + 30).arrayBuffer())
  if (head.byteLength < 30 || head.getUint32(0, true) !== 0x04_03_4b_50) throw broken()
  const start = at + 30 + head.getUint16(26, true) + head.getUint16(28, true)
  const content = file.slice(start, start + packed)
  const name = path.split('/').at(-1) ?? path
  if (method === 0) return new File([content], name, { type })
  if (method !== 8) throw broken()
  const stream = content.stream().pipeThrough(new DecompressionStream('deflate-raw')).pipeThrough(limited(size))
  const unpacked = await new Response(stream).blob()
  return new File([unpacked], name, { type })
}

/** What systems and programs put into archives beside the files of people. */
const isNoise = (path: string) =>
  path.endsWith('/') ||
  /(^|\/)(__MACOSX\/|\._|\.DS_Store$|Thumbs\.db$|desktop\.ini$)/.test(path) ||
  /Auto-Save\//i.test(path)

/** The project of another program with its media, read entry by entry. */
export async function extractProjectZip(file: File): Promise<ProjectZipContents> {
  const entries = await readEntries(file)
  const found: ProjectZipContents = { prprojFile: null, mediaFiles: [], totalFiles: entries.length, skippedFiles: [] }
  for (const entry of entries) {
    if (isNoise(entry.path) || entry.size === 0) continue
    const ending = entry.path.split('.').at(-1)?.toLowerCase() ?? ''
    const type = types[ending]
    if (ending === 'prproj') {
      if (entry.size > largestProject)
        throw new Error('This Premiere Pro project is larger than 500 MB and can’t be read here.')
      // oxlint-disable-next-line no-await-in-loop -- one after the other, for the memory
      found.prprojFile ??= await unpack(file, entry, 'application/octet-stream')
    }
    // oxlint-disable-next-line no-await-in-loop -- the same
    else if (type) found.mediaFiles.push(await unpack(file, entry, type))
    else found.skippedFiles.push(entry.path)
  }
  return found
}
