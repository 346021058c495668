import type { Sql } from '~/backend/server/database/database'
import type { PermissionPreset } from '~/packages/core/documents/permissionPreset'

/** What stays as it was when a template is written again. */
const fixed = ['id', 'workspace_id', 'scope']

/** Writes a template under its id: a new one, or what is given of one that is there. */
export async function saveTemplateRow(sql: Sql, row: { id: string } & Record<string, unknown>): Promise<void> {
  const columns = Object.keys(row)
  const changed = columns.filter((column) => !fixed.includes(column))
  await sql.query(
    `insert into design_templates (${columns.join(', ')})
     select ${columns.join(', ')} from jsonb_populate_record(null::design_templates, $1::jsonb)
     on conflict (id) do update set ${changed.map((column) => `${column} = excluded.${column}`).join(', ')}`,
    [JSON.stringify(row)],
  )
}

/** Counts that a template was made of a file. */
export const noteImport = (sql: Sql, { id, workspace_id }: { id: string; workspace_id: string }) =>
  sql.query(`select internal.note_studio_act($1, 'template_imported', $2)`, [workspace_id, id])

/** The rules of a document's template stand in its row, and from there go into the template. */
export const keepRestrictions = (sql: Sql, id: string, restrictions: PermissionPreset) =>
  sql.query(
    `update workspace_document_projects set restrictions = $2::jsonb where id = $1 and book_type = 'template'`,
    [id, JSON.stringify(restrictions)],
  )
