/*
 * Speaks to Dropbox in the terms of `Drive`. Questions about files are JSON sent by POST through
 * the `fetch` of the connection, and `readDrive` turns refusals into problems. The content itself
 * comes from a temporary link, fetched apart from the connection.
 */
import { fetchOutsideFile } from '~/backend/functions/core/fetching/fetchPublicFile'
import type { Connection } from '~/backend/server/connections/connectionTo'
import { wordsOf } from '~/packages/core/drives/driveFile'
import { jsonText } from '~/packages/db/jsonObject'
import { readDrive, type Drive } from './drive'
import { typeByName } from './typeByName'

const api = 'https://api.dropboxapi.com/2/files'

export function dropbox({ fetch }: Connection): Drive {
  const ask = async (what: string, wish: object) =>
    readDrive(
      await fetch(`${api}/${what}`, {
        method: 'POST',
        headers: { 'content-type': 'application/json' },
        body: JSON.stringify(wish),
      }),
    )
  return {
    // A cursor already knows its folder, so `folder` is ignored once `next` is given.
    list: (folder = '', next = '') =>
      next ? ask('list_folder/continue', { cursor: next }) : ask('list_folder', { path: folder, limit: 100 }),
    describe: (path) => ask('get_metadata', { path }),
    async open(path) {
      // The link takes as long as the file needs.
      const { link, metadata } = await ask('get_temporary_link', { path })
      const file = await fetchOutsideFile(jsonText(link))
      const name = jsonText(wordsOf(metadata).name)
      // The ending of the name counts first, then the header without its parameters: 'text/plain;
      // charset=utf-8' becomes 'text/plain'.
      const mimeType = typeByName(name) ?? file.headers['content-type']?.split(';')[0] ?? 'application/octet-stream'
      return { name, mimeType, content: file, close: () => file.destroy() }
    },
    async picture({ id, name }) {
      // Other endings are answered without asking Dropbox. A refused picture is undefined too and
      // no error.
      if (!/\.(jpe?g|png|tiff?|gif|webp|bmp)$/i.test(name)) return undefined
      const wanted = { resource: { '.tag': 'path', path: id }, format: 'jpeg', size: 'w480h320', mode: 'bestfit' }
      const headers = { 'dropbox-api-arg': JSON.stringify(wanted) }
      const answer = await fetch('https://content.dropboxapi.com/2/files/get_thumbnail_v2', { method: 'POST', headers })
      return answer.ok ? (answer.body as unknown as AsyncIterable<Uint8Array>) : undefined
    },
  }
}
