/*
 * Marks sheets of an ODS workbook as hidden, from the raw `content.xml`. It gathers the styles
 * that switch display off, then looks up the style of each table. Tables and sheets are matched by
 * position, so both must be in the same order. The workbook and the set of omissions are changed
 * in place.
 */
import type { Workbook } from 'hucre/xlsx'
import type { Omission } from './pendingImport'

/**
 * Looks no further than the first >, so an attribute of a tag inside is not taken for this one's.
 */
const attribute = (piece: string, name: string) => {
  const [, value] = piece.slice(0, piece.indexOf('>')).split(`${name}="`)
  return value?.slice(0, value.indexOf('"'))
}

/** Files of the open kind hide a sheet by its style, of which the reader tells nothing. */
export async function hideSheets({ sheets }: Workbook, bytes: Uint8Array, lost: Set<Omission>): Promise<void> {
  const { strFromU8, unzipSync } = await import('fflate')
  const { 'content.xml': packed } = unzipSync(bytes, { filter: ({ name }) => name === 'content.xml' })
  const content = packed ? strFromU8(packed) : ''
  const hidden = new Set(
    content
      .split('<style:style ')
      .map((piece) => piece.split('</style:style>', 1)[0] ?? '')
      .filter((piece) => piece.includes('table:display="false"'))
      .map((piece) => attribute(piece, 'style:name')),
  )
  const tables = content.split('<table:table ').slice(1)
  for (const [at, table] of tables.entries()) {
    const sheet = sheets[at]
    if (sheet && hidden.has(attribute(table, 'table:style-name'))) sheet.hidden = true
  }
  if (/table:visibility="(?:collapse|filter)"/.test(content)) lost.add('hiddenLines')
}
