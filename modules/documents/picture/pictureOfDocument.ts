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
  return body.innerHTML
}

/** The first page of a document as it is stored now, small; nothing of an empty one. */
export async function pictureOfDocument(id: string): Promise<string | undefined> {
  const stored = await readDocument(id)
  if (!stored) return undefined
  const { name: title, html, settings } = stored
  const text = beginningOf(html)
  // How many there are is known once it is opened: until then it is about so many.
  const pages = Math.ceil(html.length / Math.max(enough, text.length))
  return (await drawFirstPage({ text, settings, title, pages })) ?? undefined
}
