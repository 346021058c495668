/*
 * Speaks to Google Drive in the terms of `Drive`, through the `fetch` of the connection. Opening a
 * file takes two requests: `describe` tells its type, and the type decides whether the content is
 * downloaded as it is or exported into an office format or a picture.
 */
import type { Connection } from '~/backend/server/connections/connectionTo'
import { jsonText } from '~/packages/db/jsonObject'
import { readDrive, type Drive } from './drive'

const files = 'https://www.googleapis.com/drive/v3/files'
const fields = 'id,name,mimeType,size,thumbnailLink,modifiedTime,webViewLink'
const office = 'application/vnd.openxmlformats-officedocument'

/** Google's own documents are no files. They arrive in the form that other programs open. */
const exported: Record<string, [mimeType: string, ending: string]> = {
  'application/vnd.google-apps.document': [`${office}.wordprocessingml.document`, 'docx'],
  'application/vnd.google-apps.spreadsheet': [`${office}.spreadsheetml.sheet`, 'xlsx'],
  'application/vnd.google-apps.presentation': [`${office}.presentationml.presentation`, 'pptx'],
  'application/vnd.google-apps.drawing': ['image/png', 'png'],
}

export function googleDrive({ fetch }: Connection): Drive {
  const fileUrl = (id: string) => `${files}/${encodeURIComponent(id)}`
  const describe = async (id: string) => readDrive(await fetch(`${fileUrl(id)}?${new URLSearchParams({ fields })}`))
  return {
    async list(folder = 'root', next = '') {
      // The folder id stands in quotes within the query, so quotes and backslashes in it are
      // escaped: `a'b` becomes `a\'b`. Otherwise an id could end the text early and change the
      // condition.
      const wanted = new URLSearchParams({
        q: `'${folder.replace(/[\\']/g, '\\$&')}' in parents and trashed = false`,
        fields: `nextPageToken,files(${fields})`,
        orderBy: 'folder,name',
        pageSize: '100',
      })
      if (next) wanted.set('pageToken', next)
      return readDrive(await fetch(`${files}?${wanted}`))
    },
    describe,
    async open(id) {
      const { name, mimeType } = await describe(id)
      // A Google spreadsheet called 'Price list' finds the xlsx entry, is exported and arrives as
      // 'Price list.xlsx'. A type without an entry leaves both undefined and keeps its name and
      // type.
      const [type, ending] = exported[jsonText(mimeType)] ?? []
      const wanted = type ? `/export?${new URLSearchParams({ mimeType: type })}` : '?alt=media'
      const answer = await fetch(fileUrl(id) + wanted)
      // `readDrive` throws on a refusal, so its error text is not handed on as the content of the
      // file.
      if (!answer.ok || !answer.body) await readDrive(answer)
      return {
        name: ending ? `${jsonText(name)}.${ending}` : jsonText(name),
        mimeType: type ?? jsonText(mimeType),
        content: answer.body as unknown as AsyncIterable<Uint8Array>,
      }
    },
  }
}
