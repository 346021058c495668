import { contentBuckets, noteUses } from './noteUses'
import { service } from '~/backend/server/database/database'
import type { JobCall } from '~/backend/server/jobs/job'
import { copyFiles } from '~/backend/server/storage/copyFiles'
import { upload } from '~/backend/server/storage/upload'

type User = {
  id: string
  workspace_id: string
  relation: string
  record_id: string
  content: string[]
  files: string | null
  /** What it shows of the workspace that goes. */
  names: string[]
}
type Place = { bucket: string; name: string }

const users = `
  select u.id, u.workspace_id, relation, record_id, content, files, array(
    select distinct substr(use, strpos(use, ':') + 1) from unnest(uses) use where split_part(use, ':', 2) like $1 || '/%') as names
  from brand_asset_uses u join internal.file_users using (relation)
  where u.workspace_id <> $1::uuid and uses && array(
    select kind || name from unnest($2::text[]) name cross join unnest('{file:,offered:,named:}'::text[]) kind)`

const uncopied = `
  select o.bucket_id as bucket, o.name from unnest($3::text[]) b (id) join storage.objects o on o.bucket_id = b.id and o.name = any ($1)
  where not exists (select from storage.objects c where c.bucket_id = o.bucket_id and c.name = $2 || substr(o.name, 37))`

const contentFiles = `
  select bucket_id as bucket, name, version, (metadata ->> 'size')::float8 as size, metadata ->> 'mimetype' as type from storage.objects
  where bucket_id in (${contentBuckets}) and name = any ($1) and metadata ->> 'size' <> '0'`

/** Ids are all of the same length, so that what people write together stays as it is otherwise. */
const renamed = (change: string, from: string, to: string) =>
  Buffer.from(Buffer.from(change, 'base64').toString('latin1').replaceAll(from, to), 'latin1').toString('base64')

/** Gives somebody else's project, or whatever it is, files of its own, and names them wherever it named the others. */
async function giveOwnFiles(call: JobCall, workspaceId: string, user: User): Promise<void> {
  const { asService, backend } = call
  const { workspace_id: own, relation, record_id: id, content, files } = user
  const [from, to] = [`${workspaceId}/`, `${own}/`]
  const buckets = (await backend.database.query<{ id: string }>('select id from storage.buckets')).map((row) => row.id)
  const missing = await asService((sql) => sql.query<Place>(uncopied, [user.names, own, buckets]))
  const copies = missing.map(({ bucket, name }) => {
    return { source: { bucket, name }, target: { bucket, name: name.replace(from, to) } }
  })
  await copyFiles(copies, service, backend)
  const stored = await asService(async (sql) => {
    const [row] = await sql.query<{ names: string[] | null }>(
      `select ${files ?? 'null'} as names from "${relation}" r where id = $1`,
      [id],
    )
    return sql.query<Place & { version: string; size: number; type: string }>(contentFiles, [row?.names ?? []])
  })
  for (const { bucket, name, version, size, type } of stored) {
    const text = await new Response(backend.files.read(version, 0, size - 1)).text()
    const body = text.replaceAll(from, to)
    const request = new Request(backend.address, { method: 'POST', headers: { 'content-type': type }, body })
    if (body !== text) await upload(request, { place: { bucket, name }, caller: service, replace: true }, backend)
  }
  await asService(async (sql) => {
    const types = await sql.query<{ name: string; type: string }>(
      `select attname as name, format_type(atttypid, null) as type from pg_attribute where attrelid = $1::regclass and attname = any ($2)`,
      [relation, content],
    )
    for (const { name, type } of types) {
      await sql.query(
        `update "${relation}" set "${name}" = replace("${name}"::text, $2, $3)::${type} where id = $1 and strpos("${name}"::text, $2) > 0`,
        [id, from, to],
      )
    }
    const log = await sql.query<{ id: string; change: string }>(
      'select id, change from design_shared_updates where design_id = $1 for update',
      [id],
    )
    for (const { id: update, change } of log) {
      const next = renamed(change, from, to)
      if (next !== change) await sql.query('update design_shared_updates set change = $2 where id = $1', [update, next])
    }
    await sql.query('update brand_asset_uses set is_stale = true where id = $1', [user.id])
  })
  await noteUses(call, id)
}

/** Before files of a workspace go with it: whoever shows them elsewhere gets copies. */
export async function leaveToOthers(call: JobCall, workspaceId: string, names: string[]): Promise<void> {
  const found = await call.asService((sql) => sql.query<User>(users, [workspaceId, names]))
  for (const user of found) await giveOwnFiles(call, workspaceId, user)
}
