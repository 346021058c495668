import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'
import { findObject } from '~/backend/server/storage/storedObject'
import { columnLetters } from '~/packages/core/documents/columnLetters'
import { contentBucketOf } from '~/packages/core/documents/contentBucket'

/** Signs that a file may hold and the database does not: half of an emoji, as a formula can cut one off. */
const unstorable = /(?<!\\)((?:\\\\)*)\\u(?:0000|d[89a-f][\da-f]{2})/gi

type Row = { workspace_id: string; key: string | null }

/** The database is no place for more cells, nor for longer texts: then only the file has them. */
const mostCells = 300_000
const largest = 8_000_000

type Cell = string | number | { value?: unknown } | null
type Book = { sheetsByRow?: { cells: [row: number, cells: Cell[]][] }[] }

/** The file holds the cells row by row. Whoever reads the table looks for "B7". */
function cellsByName(content: string): string {
  const { sheetsByRow, ...book }: Book = JSON.parse(content) ?? {}
  if (!sheetsByRow) return content
  let count = 0
  const sheets = sheetsByRow.map(({ cells: rows, ...sheet }) => {
    const cells: { [name: string]: Cell } = {}
    for (const [row, list] of rows)
      for (const [col, cell] of list.entries()) {
        if (cell === null || count++ >= mostCells) continue
        cells[columnLetters(col) + (row + 1)] = typeof cell === 'object' ? cell : { value: cell }
      }
    return { ...sheet, cells }
  })
  return count > mostCells ? 'null' : JSON.stringify({ ...book, sheets })
}

/** Puts the newest saved workbook into its row. */
export default job(v.object({ project_id: v.string() }), async ({ project_id }, { asService, finish, backend }) => {
  const found = await asService(async (sql) => {
    const [row] = await sql.query<Row>(
      'select workspace_id, content_storage_key as key from spreadsheets where id = $1',
      [project_id],
    )
    // A row may name any file: only those of the project are its own.
    if (!row?.key?.startsWith(`${row.workspace_id}/${project_id}/`)) return undefined
    return { key: row.key, ...(await findObject(sql, { bucket: contentBucketOf('sheet'), name: row.key })) }
  })
  if (!found) return
  const { size } = found.metadata
  const content = size > largest ? 'null' : await new Response(backend.files.read(found.version, 0, size - 1)).text()
  await finish((sql) =>
    // Somebody may have saved meanwhile: that save has asked for this again.
    sql.query('update spreadsheets set data = $3::jsonb where id = $1 and content_storage_key = $2', [
      project_id,
      found.key,
      cellsByName(content.replaceAll(unstorable, '$1\\ufffd')),
    ]),
  )
})
