import type { Sql } from '~/backend/server/database/database'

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
