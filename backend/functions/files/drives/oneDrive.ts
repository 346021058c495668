/*
 * Speaks to OneDrive through Microsoft Graph in the terms of `Drive`. Lists and descriptions go
 * through the `fetch` of the connection, while contents and thumbnails are fetched from the links
 * that those answers contain.
 */
import { fetchOutsideFile } from '~/backend/functions/core/fetching/fetchPublicFile'
import type { Connection } from '~/backend/server/connections/connectionTo'
import { wordsOf } from '~/packages/core/drives/driveFile'
import { jsonText } from '~/packages/db/jsonObject'
import { readDrive, type Drive } from './drive'

const drive = 'https://graph.microsoft.com/v1.0/me/drive'

export function oneDrive({ fetch }: Connection): Drive {
  // The top folder has an address of its own, so 'root' is not looked up among the items.
  const itemUrl = (id = 'root') => (id === 'root' ? `${drive}/root` : `${drive}/items/${encodeURIComponent(id)}`)
  const describe = async (id: string) => readDrive(await fetch(itemUrl(id)))
  return {
    async list(folder, next = '') {
      const wanted = new URLSearchParams({ $top: '100', $expand: 'thumbnails' })
      if (next) wanted.set('$skiptoken', next)
      const answer = await readDrive(await fetch(`${itemUrl(folder)}/children?${wanted}`))
      // Graph gives the next page as a whole address, of which only the token is kept for the next
      // `list`. `URL.parse` gives null instead of throwing, so the last page has no `skipToken`.
      const more = URL.parse(jsonText(answer['@odata.nextLink']))
      return { ...answer, skipToken: more?.searchParams.get('$skiptoken') ?? undefined }
    },
    describe,
    async open(id) {
      const item = await describe(id)
      const file = await fetchOutsideFile(jsonText(item['@microsoft.graph.downloadUrl']))
      const mimeType = jsonText(wordsOf(item.file).mimeType) || 'application/octet-stream'
      return { name: jsonText(item.name), mimeType, content: file, close: () => file.destroy() }
    },
    picture: async ({ thumbnailUrl }) => (thumbnailUrl ? fetchOutsideFile(thumbnailUrl) : undefined),
  }
}
