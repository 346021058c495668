export type DriveType = 'google-drive' | 'dropbox' | 'onedrive'

/** Larger files come over without passing through a page. */
export const mostThroughPage = 100 * 1024 * 1024

/** A file or folder on a drive, whatever the drive calls its parts. */
export type DriveFile = {
  id: string
  name: string
  mimeType: string
  size: number | null
  isFolder: boolean
  thumbnailUrl: string | null
  modifiedAt: string
  providerType: DriveType
  webViewUrl: string | null
}

type Words = Record<string, unknown>
/** What a drive says, as a record; whatever else stands there counts as an empty one. */
export const wordsOf = (value: unknown): Words => (typeof value === 'object' && value !== null ? { ...value } : {})
const asText = (value: unknown) => (typeof value === 'string' ? value : '')
const asNumber = (value: unknown) =>
  (typeof value === 'number' || typeof value === 'string') && value !== '' && Number.isFinite(Number(value))
    ? Number(value)
    : null

const readers: Record<DriveType, (raw: Words) => Omit<DriveFile, 'id' | 'name' | 'providerType'>> = {
  'google-drive': ({ mimeType, size, thumbnailLink, modifiedTime, webViewLink }) => ({
    mimeType: asText(mimeType),
    size: asNumber(size),
    isFolder: mimeType === 'application/vnd.google-apps.folder',
    thumbnailUrl: asText(thumbnailLink) || null,
    modifiedAt: asText(modifiedTime),
    webViewUrl: asText(webViewLink) || null,
  }),
  dropbox: (raw) => ({
    mimeType: asText(raw.mimeType),
    size: asNumber(raw.size),
    isFolder: raw['.tag'] === 'folder',
    thumbnailUrl: null,
    modifiedAt: asText(raw.client_modified) || asText(raw.server_modified),
    webViewUrl: null,
  }),
  onedrive: ({ file, size, folder, thumbnails, lastModifiedDateTime, webUrl }) => {
    const [first] = Array.isArray(thumbnails) ? thumbnails : []
    return {
      mimeType: asText(wordsOf(file).mimeType),
      size: asNumber(size),
      isFolder: folder !== undefined && folder !== null,
      thumbnailUrl: asText(wordsOf(wordsOf(first).large).url) || null,
      modifiedAt: asText(lastModifiedDateTime),
      webViewUrl: asText(webUrl) || null,
    }
  },
}

/** An entry of a drive's answer. */
export function toDriveFile(raw: unknown, providerType: DriveType): DriveFile {
  const read = readers[providerType] as (typeof readers)[DriveType] | undefined
  if (!read) throw new Error(`Unknown provider type: ${String(providerType)}`)
  const words = wordsOf(raw)
  return { id: asText(words.id), name: asText(words.name), providerType, ...read(words) }
}

export type DrivePage = { files: DriveFile[]; nextPageToken?: string }

const pages: Record<DriveType, (answer: Words) => [entries: unknown, next: unknown]> = {
  'google-drive': ({ files, nextPageToken }) => [files, nextPageToken],
  dropbox: ({ entries, has_more, cursor }) => [entries, has_more === true && cursor],
  onedrive: (answer) => [answer.value, answer['@odata.nextLink'] && answer.skipToken],
}

/** A page of a folder, as the drive answered it. */
export function readDrivePage(answer: unknown, type: DriveType): DrivePage {
  const [entries, next] = pages[type](wordsOf(answer))
  const files = (Array.isArray(entries) ? entries : []).map((entry) => toDriveFile(entry, type))
  return { files, nextPageToken: asText(next) || undefined }
}
