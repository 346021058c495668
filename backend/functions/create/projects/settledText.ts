import { DomUtils, parseDocument } from 'htmlparser2'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

/** Most documents have none, and long ones take their time. */
export const maySuggest = (stored: string) => stored.includes('data-suggestion-')

/** A text as it stands, without what is suggested in it and not decided. */
export function withoutSuggestions(html: string): string {
  const page = parseDocument(html, { decodeEntities: false })
  const marked = (sign: string) => DomUtils.findAll(({ attribs }) => attribs[sign] !== undefined, page.children)
  for (const inserted of marked('data-suggestion-insert')) {
    let { parent } = inserted
    DomUtils.removeElement(inserted)
    // A line of which nothing stays goes as well, and so does an item with it.
    while (parent && 'name' in parent && /^(p|h\d|pre|li|ul|ol|blockquote|strong|em|u|s|span|a)$/.test(parent.name)) {
      if (DomUtils.textContent(parent).trim() || DomUtils.existsOne(({ name }) => name === 'img', parent.children))
        break
      const around = parent.parent
      DomUtils.removeElement(parent)
      parent = around
    }
  }
  for (const deleted of marked('data-suggestion-delete')) {
    while (deleted.firstChild) DomUtils.prepend(deleted, deleted.firstChild)
    DomUtils.removeElement(deleted)
  }
  return DomUtils.getOuterHTML(page.children, { decodeEntities: false })
}

/** A document as people read it from outside: what its team only considers is not for them. */
export function settledText(stored: Json | undefined): Json {
  const body = typeof stored === 'string' ? { content: stored } : jsonObject(stored)
  return { ...body, content: typeof body.content === 'string' ? withoutSuggestions(body.content) : '' }
}
