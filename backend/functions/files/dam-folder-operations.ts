import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const id = v.pipe(v.string(), v.uuid())
const name = v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(200))
const color = v.nullish(v.pipe(v.string(), v.maxLength(40)))
const body = v.variant('operation', [
  v.object({
    operation: v.literal('create'),
    workspace_id: id,
    id: v.optional(id),
    name,
    parent_id: v.nullish(id),
    color,
    /** Without it a folder is for the groups of the one above. */
    visible_to_groups: v.optional(v.pipe(v.array(id), v.maxLength(100))),
  }),
  v.object({ operation: v.literal('update'), workspace_id: id, folder_id: id, name: v.optional(name), color }),
  v.object({ operation: v.literal('move'), workspace_id: id, folder_id: id, parent_id: v.nullable(id) }),
  v.object({ operation: v.picklist(['delete', 'restore']), workspace_id: id, folder_id: id }),
])

/** Makes and changes folders of the library, as far as the caller may. */
export default edgeFunction(async (call) => {
  const wanted = await readBody(call.request, body)
  const { workspace_id } = wanted
  const [folder] = await call.asCaller((sql) => {
    const change = (columns: string, ...values: unknown[]) =>
      sql.query(`update folders set ${columns} where workspace_id = $1 and id = $2 returning *`, [
        workspace_id,
        'folder_id' in wanted && wanted.folder_id,
        ...values,
      ])
    switch (wanted.operation) {
      case 'create':
        return sql.query(
          `insert into folders (id, workspace_id, name, parent_id, color, user_id, restrictions, is_restricted)
          values (coalesce($1, gen_random_uuid()), $2, $3, $4, $5, auth.uid(), $6::jsonb, coalesce($6::jsonb -> 'visible_to_groups' <> '[]', false))
          returning *`,
          [
            wanted.id ?? null,
            workspace_id,
            wanted.name,
            wanted.parent_id ?? null,
            wanted.color ?? null,
            wanted.visible_to_groups ? JSON.stringify({ visible_to_groups: wanted.visible_to_groups }) : null,
          ],
        )
      case 'update':
        return change(
          'name = coalesce($3, name), color = case when $4 then $5 else color end',
          wanted.name ?? null,
          wanted.color !== undefined,
          wanted.color ?? null,
        )
      case 'move':
        return change('parent_id = $3', wanted.parent_id)
      case 'delete':
        return change('deleted_at = now()')
      case 'restore':
        return change('deleted_at = null')
    }
  })
  if (!folder) throw new FunctionProblem(404, 'This folder no longer exists')
  return { folder }
})
