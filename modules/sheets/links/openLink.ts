import { choose } from '~/modules/sheets/book/choose'
import type { Book } from '~/modules/sheets/book/openBook'
import { boundsOf } from '~/modules/sheets/model/address'
import { openExternal } from '~/packages/core/hosts/openExternal'
import { placeOfLink } from './placeOfLink'

/** Follows the link of a cell: beside this page, or to another place of the workbook. */
export function openLink(book: Book, link: string): void {
  if (/^https?:/i.test(link)) return void openExternal(link)
  // Mails and telephones have programs of their own.
  if (!link.startsWith('#')) return Object.assign(document.createElement('a'), { href: link }).click()
  const place = placeOfLink(book.workbook, link, book.sheet())
  if (!place) return
  book.sheetId.set(place.sheet.id)
  choose(book, boundsOf(place.range))
}
