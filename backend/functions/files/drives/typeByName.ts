/**
 * Tells the MIME type from the ending of a file name. Only the last ending counts, in lower case:
 * 'Photo.JPG' gives 'image/jpeg'. A name without an ending gives undefined, so that the caller can
 * fall back on something else, as the Dropbox drive does with the `content-type` header.
 */
const office = 'application/vnd.openxmlformats-officedocument'
/**
 * Keys must be in lower case and without the dot, or the lookup misses them.
 */
const types: Record<string, string> = {
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  png: 'image/png',
  gif: 'image/gif',
  webp: 'image/webp',
  avif: 'image/avif',
  heic: 'image/heic',
  svg: 'image/svg+xml',
  tif: 'image/tiff',
  tiff: 'image/tiff',
  mp4: 'video/mp4',
  mov: 'video/quicktime',
  webm: 'video/webm',
  mp3: 'audio/mpeg',
  m4a: 'audio/mp4',
  wav: 'audio/wav',
  pdf: 'application/pdf',
  txt: 'text/plain',
  md: 'text/markdown',
  csv: 'text/csv',
  doc: 'application/msword',
  xls: 'application/vnd.ms-excel',
  ppt: 'application/vnd.ms-powerpoint',
  docx: `${office}.wordprocessingml.document`,
  xlsx: `${office}.spreadsheetml.sheet`,
  pptx: `${office}.presentationml.presentation`,
  zip: 'application/zip',
}

/** What kind of file a name speaks of, for drives that hand out all files as mere bytes. */
export const typeByName = (name: string): string | undefined => types[/\.(\w+)$/.exec(name)?.[1]?.toLowerCase() ?? '']
