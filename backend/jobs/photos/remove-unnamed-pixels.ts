import { repeatedJob } from '~/backend/server/jobs/job'

type Stored = { version: string; size: number }

/** Contents of photos, of all their versions and of templates. They may name pixels of another workspace. */
const contents = `
  select o.version, (o.metadata ->> 'size')::bigint::int as size from storage.objects o
  where o.bucket_id = 'design-content' and o.name in (
    select content_storage_key from workspace_photo_projects
    union select content_storage_key from design_versions where design_id in (select id from workspace_photo_projects)
    union select content_storage_key from design_templates)`

const inRows = `
  select coalesce(content, pages_json)::text as content from workspace_photo_projects
  where coalesce(content, pages_json) is not null`

const unnamed = `
  delete from storage.objects o where bucket_id = 'photo-layers' and created_at < now() - interval '7 days'
    and not name = any ($1)
    -- Who has just saved may have taken up old pixels again. They are looked at tomorrow.
    and not exists (select from workspace_photo_projects p
      where p.workspace_id::text = split_part(o.name, '/', 1) and p.updated_at > $2)
  returning version`

const addresses = /photo-layers\/([^"?\\]+)/g

/** Removes pixels that no photo shows any more, in none of its versions. */
export default repeatedJob(24 * 60, async ({ asService, finish, backend }) => {
  const began = new Date(Date.now() - 60_000).toISOString()
  const named = new Set<string>()
  const note = (text: string) => {
    // A large picture has a small copy beside it.
    for (const [, name = ''] of text.matchAll(addresses)) named.add(name).add(name.replace(/large\.\w+$/, 'small'))
  }
  const rows = await asService((sql) => sql.query<{ content: string }>(inRows))
  for (const { content } of rows) note(content)
  const files = await asService((sql) => sql.query<Stored>(contents))
  // One after the other: together they may be long.
  for (const { version, size } of files) note(await new Response(backend.files.read(version, 0, size - 1)).text())
  const removed = await finish((sql) => sql.query<{ version: string }>(unnamed, [[...named], began]))
  await backend.files.remove(removed.map(({ version }) => version))
})
