import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'
import { findObject } from '~/backend/server/storage/storedObject'
import { contentBucketOf } from '~/packages/core/documents/contentBucket'

/** Signs that a file may hold and the database does not: half of an emoji, as a formula can cut one off. */
const unstorable = /(?<!\\)((?:\\\\)*)\\u(?:0000|d[89a-f][\da-f]{2})/gi

type Row = { workspace_id: string; key: string | null }

/** The database is no place for more than some hundred thousand cells: then only the file has them. */
const largest = 8_000_000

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
      content.replaceAll(unstorable, '$1\\ufffd'),
    ]),
  )
})
