import * as v from 'valibot'
import { service } from '~/backend/server/database/database'
import { edgeFunction, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { publicLinks } from '~/backend/server/storage/publicLinks'
import { openShare, perMinute, shareFields, type DesignShare } from './sharedDesigns/openShare'
import { usedFiles } from './sharedDesigns/usedFiles'

const tries = perMinute(60)
/** Long enough for a talk, short enough that a link that was switched off soon shows nothing. */
const lifetime = 4 * 3600

type Stored = { content: string | null; content_storage_key: string | null; version: string | null; size: number }

async function readContent({ asService, backend }: FunctionCall, { design_id }: DesignShare) {
  const [stored] = await asService((sql) =>
    sql.query<Stored>(
      `select coalesce(d.content, d.pages_json)::text as content, d.content_storage_key, o.version, (o.metadata ->> 'size')::int as size
       from workspace_design_projects d
       left join storage.objects o on o.bucket_id = 'design-content' and o.name = d.content_storage_key where d.id = $1`,
      [design_id],
    ),
  )
  const file = stored?.version && backend.files.read(stored.version, 0, stored.size - 1)
  return { key: stored?.content_storage_key, content: file ? await new Response(file).text() : stored?.content }
}

/** Files of the design's own workspace and of its people: naming a file of others in a design does not open it. */
async function ownFiles({ asService }: FunctionCall, { workspace_id }: DesignShare, keys: string[]) {
  const rows = await asService((sql) =>
    sql.query<{ name: string }>(
      `select name from storage.objects where bucket_id = 'assets' and name = any ($1) and split_part(name, '/', 1) in (
         select $2::text union select user_id::text from memberships where workspace_id = $2::uuid)`,
      [keys, workspace_id],
    ),
  )
  return rows.map((row) => row.name)
}

/** Addresses of the content of a shared design and of every file in it. */
export default edgeFunction(async (call) => {
  const share = await openShare(call, await readBody(call.request, v.object(shareFields)), tries)
  const { key, content } = await readContent(call, share)
  const signing = { ...call, caller: service }
  const urls = await publicLinks(signing, 'assets', await ownFiles(call, share, usedFiles(content ?? '{}')), lifetime)
  const content_url = key && (await publicLinks(signing, 'design-content', [key], lifetime))[key]
  return { urls, content_url }
})
