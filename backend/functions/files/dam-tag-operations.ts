import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { suggestTags } from './tags/suggestTags'

const id = v.pipe(v.string(), v.uuid())
const names = v.pipe(v.array(v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(100))), v.maxLength(100))
const files = v.pipe(v.array(id), v.minLength(1), v.maxLength(1000))
const body = v.variant('operation', [
  v.object({ operation: v.literal('list'), workspace_id: id }),
  v.object({ operation: v.literal('add'), workspace_id: id, names }),
  v.object({
    operation: v.literal('apply'),
    workspace_id: id,
    asset_ids: files,
    add: v.optional(names, []),
    remove: v.optional(names, []),
  }),
  v.object({ operation: v.literal('suggest'), workspace_id: id, asset_ids: files }),
])

/** The words of a workspace and of its files, as far as the caller may read and change them. */
export default edgeFunction(async (call) => {
  const wanted = await readBody(call.request, body)
  const { workspace_id } = wanted
  const keep = (added: string[]) =>
    call.asCaller((sql) =>
      sql.query(
        `insert into workspace_tags (workspace_id, name) select $1, unnest($2::text[]) on conflict do nothing returning name`,
        [workspace_id, added],
      ),
    )
  switch (wanted.operation) {
    case 'list':
      return {
        tags: await call.asCaller((sql) =>
          sql.query<{ name: string; count: number }>(
            `select min(name) as name, sum(used)::int as count from (
              select name, 0 as used from workspace_tags where workspace_id = $1
              union all select tag, 1 from files_outside_trash($1), unnest(tags) tag
            ) words group by lower(name) order by lower(name)`,
            [workspace_id],
          ),
        ),
      }
    case 'add':
      return { added: (await keep(wanted.names)).length }
    case 'apply': {
      const { asset_ids, add, remove } = wanted
      const changed = await call.asCaller((sql) =>
        sql.query<{ id: string; tags: string[] }>('select * from change_asset_tags($1, $2, $3, $4)', [
          workspace_id,
          asset_ids,
          add,
          remove,
        ]),
      )
      if (add.length > 0) await keep(add)
      return { files: changed }
    }
    case 'suggest':
      return suggestTags(call, workspace_id, wanted.asset_ids)
  }
})
