import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import type { Database } from '~/packages/db/database.types'
import type { Sql } from '~/backend/server/database/database'

const id = v.pipe(v.string(), v.uuid())
const name = v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(200))
const ids = v.pipe(v.array(id), v.maxLength(1000))
const audience = {
  visibility: v.picklist(['private', 'shared']),
  shared_with_groups: v.optional(ids, []),
}
const one = { workspace_id: id, collection_id: id }
const body = v.variant('operation', [
  v.object({ operation: v.literal('list'), workspace_id: id }),
  v.object({ operation: v.literal('create'), workspace_id: id, id: v.optional(id), name, ...audience }),
  v.object({ operation: v.literal('rename'), ...one, name }),
  v.object({ operation: v.literal('update_visibility'), ...one, ...audience }),
  v.object({ operation: v.literal('delete'), ...one }),
  v.object({ operation: v.picklist(['add_items', 'remove_items']), ...one, asset_ids: ids }),
])

type Collection = Pick<
  Database['public']['Tables']['collections']['Row'],
  'id' | 'workspace_id' | 'name' | 'slug' | 'description' | 'created_by' | 'is_featured' | 'is_public' | 'visibility'
> & {
  updated_at: string
  collection_items: [{ count: number }]
  /** The last small pictures in it, by their keys. */
  covers: string[]
  shared_with_groups: string[]
}

const listed = `select c.id, c.workspace_id, c.name, c.slug, c.description, c.created_by, c.is_featured, c.is_public, c.visibility, c.updated_at,
    jsonb_build_array(jsonb_build_object('count', count(i.asset_id))) as collection_items,
    coalesce((array_agg(i.thumb order by i.created_at desc) filter (where i.thumb is not null))[1:4], '{}') as covers,
    array(select group_id from collection_visibility_groups g where g.collection_id = c.id) as shared_with_groups
  from collections c left join lateral (
    select i.asset_id, i.created_at, a.metadata ->> 'thumbKey' as thumb
    from collection_items i join assets a on a.id = i.asset_id and a.state <> 'deleted' where i.collection_id = c.id
  ) i on true
  where c.workspace_id = $1 group by c.id order by c.updated_at desc, c.id`

async function shareWith(sql: Sql, collectionId: string, groups: string[]) {
  await sql.query('delete from collection_visibility_groups where collection_id = $1 and group_id <> all ($2)', [
    collectionId,
    groups,
  ])
  await sql.query(
    `insert into collection_visibility_groups (collection_id, group_id) select $1, unnest($2::uuid[]) on conflict do nothing`,
    [collectionId, groups],
  )
}

/** Collections of files, as far as the caller may see and change them. */
export default edgeFunction(async (call) => {
  const wanted = await readBody(call.request, body)
  const { workspace_id } = wanted
  return call.asCaller(async (sql) => {
    if (wanted.operation === 'list') return { collections: await sql.query<Collection>(listed, [workspace_id]) }
    if (wanted.operation === 'create') {
      const row = [wanted.id ?? crypto.randomUUID(), workspace_id, wanted.name, wanted.visibility]
      await sql.query(
        'insert into collections (id, workspace_id, name, visibility) values ($1, $2, $3, $4) on conflict (id) do nothing',
        row,
      )
      await shareWith(sql, row[0]!, wanted.shared_with_groups)
      return { id: row[0] }
    }
    const { collection_id } = wanted
    // Whoever may not change it learns that by this.
    const change = async (set: string, ...values: unknown[]) => {
      const place = [workspace_id, collection_id, ...values]
      const found = await sql.query(
        `update collections set ${set} where workspace_id = $1 and id = $2 returning id`,
        place,
      )
      if (found.length === 0) throw new FunctionProblem(403, 'Only the person who made this collection can change it')
    }
    switch (wanted.operation) {
      case 'rename':
        await change('name = $3', wanted.name)
        return { success: true }
      case 'update_visibility':
        await change('visibility = $3', wanted.visibility)
        await shareWith(sql, collection_id, wanted.shared_with_groups)
        return { success: true }
      case 'delete': {
        const gone = await sql.query('delete from collections where workspace_id = $1 and id = $2 returning id', [
          workspace_id,
          collection_id,
        ])
        if (gone.length === 0) throw new FunctionProblem(403, 'Only the person who made this collection can delete it')
        return { success: true }
      }
      case 'add_items': {
        const added = await sql.query(
          `insert into collection_items (collection_id, asset_id) select $1, unnest($2::uuid[]) on conflict do nothing returning id`,
          [collection_id, wanted.asset_ids],
        )
        return { added: added.length }
      }
      case 'remove_items': {
        const removed = await sql.query(
          'delete from collection_items where collection_id = $1 and asset_id = any ($2) returning id',
          [collection_id, wanted.asset_ids],
        )
        return { removed: removed.length }
      }
    }
  })
})
