import type { Sql } from '~/backend/server/database/database'

export type ListRequest = {
  prefix?: string
  search?: string
  limit?: number
  offset?: number
  sortBy?: { column?: string; order?: string }
}

const sortable = new Set(['name', 'created_at', 'updated_at', 'last_accessed_at'])

/** One folder: first its folders, which have a name and nothing else, then its files. */
export async function listFiles(sql: Sql, bucket: string, request: ListRequest): Promise<unknown[]> {
  const folder = (request.prefix ?? '').split('/').filter(Boolean).join('/')
  const prefix = folder && `${folder}/`
  const column = sortable.has(request.sortBy?.column ?? '') ? request.sortBy?.column : 'name'
  const order = request.sortBy?.order?.toLowerCase() === 'desc' ? 'desc' : 'asc'
  const limit = Math.min(Math.max(Number(request.limit ?? 100), 1), 1000)
  return sql.query(
    `with inside as (
       select *, substr(name, length($2) + 1) as place from storage.objects
       where bucket_id = $1 and starts_with(name, $2) and starts_with(lower(substr(name, length($2) + 1)), lower($3))
     )
     select * from (
       select distinct split_part(place, '/', 1) as name, null::uuid as id, null::timestamptz as updated_at,
         null::timestamptz as created_at, null::timestamptz as last_accessed_at, null::jsonb as metadata
       from inside where position('/' in place) > 0
       union all
       select place, id, updated_at, created_at, last_accessed_at, metadata from inside where position('/' in place) = 0
     ) entries
     order by id is not null, ${column} ${order}, name limit $4 offset $5`,
    [bucket, prefix, request.search ?? '', limit, Math.max(Number(request.offset ?? 0), 0)],
  )
}
