import { readDocument } from '~/modules/documents/export/readDocument'
import { drawFirstPage } from './drawFirstPage'

/** So many letters fill any page. */
const enough = 6000

function beginningOf(html: string): string {
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  let length = 0
  for (const part of body.querySelectorAll(':scope > *')) {
    if (length > enough) part.remove()
    length += part.textContent.length
  }
  const isEmpty = length === 0 && !body.querySelector('img, svg, table')
  return isEmpty ? '' : body.innerHTML
}

/** The first page of a document as it is stored now, small; nothing of an empty one. */
export async function pictureOfDocument(id: string): Promise<string | undefined> {
  const stored = await readDocument(id)
  const text = stored && beginningOf(stored.html)
  return text ? ((await drawFirstPage(text, stored.settings)) ?? undefined) : undefined
}
