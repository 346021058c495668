/*
 * Tries out whether the database counts a file as used wherever content can show it, and returns a
 * sentence for each place where it does not. An empty list means that all is well. Each trial
 * writes a new name into a row of the company, asks `internal.is_used`, and is undone by a
 * savepoint. The caller therefore needs an open transaction on this one connection, with the
 * company's rows already in it.
 */
import { toBase64 } from 'lib0/buffer'
import { Doc, encodeStateAsUpdate } from 'yjs'
import { noteUses } from '~/backend/functions/files/uses/noteUses'
import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import type { Company } from './company'

type Kind = { relation: string; files: string | null; col: string; type: string }

/** Each column that holds content, in the tables that say so. */
const kinds = `
  select relation, files, attname as col, format_type(atttypid, null) as type
  from internal.file_users cross join unnest(content) col join pg_attribute on attrelid = to_regclass(relation) and attname = col
  order by relation, col`

/** Puts a picture into every column that may show one, and looks whether it could be deleted. */
export async function losePictures(sql: Sql, { id }: Company): Promise<string[]> {
  let stored = ''
  const files = { read: () => new Response(stored).body }
  // The work gets the same connection, as another one would not see rows that are not committed.
  // Only `files` exists on this backend, and the cast hides that from the compiler.
  const call = { asService: <T>(work: (sql: Sql) => Promise<T>) => work(sql), backend: { files } as unknown as Backend }
  const isUsed = async (file: string, bucket = 'photo-layers') => {
    const [row] = await sql.query<{ used: boolean }>('select internal.is_used($1, $2) as used', [bucket, file])
    return row?.used
  }
  const problems: string[] = []
  await noteUses(call, id)
  for (const { relation, files: names, col, type } of await sql.query<Kind>(kinds)) {
    // A new name in each round, so that a use noted for one column cannot count for the next.
    const picture = `${crypto.randomUUID()}/photo-layers/mug.png`
    const shown = `<img src="/storage/v1/object/public/photo-layers/${picture}?v=1">`
    const values: Record<string, string> = { jsonb: JSON.stringify({ html: shown }), uuid: crypto.randomUUID() }
    // A text column named `content_storage_key` gets a key such as `id/id/….json`, a uuid column a
    // random id. Both only point to content. A jsonb column gets `{"html": …}` and other columns
    // the image tag itself.
    const isFile = type === 'uuid' || col === 'content_storage_key'
    const value = isFile ? (values[type] ?? `${id}/${id}/${crypto.randomUUID()}.json`) : (values[type] ?? shown)
    await sql.query('savepoint shown')
    await sql.query(`update "${relation}" set "${col}" = $2::${type} where id = $1`, [id, value])
    stored = isFile ? shown : ''
    if (isFile) {
      if (relation === 'websites') await sql.query(`update websites set published_slugs = '{/}' where id = $1`, [id])
      // `names` is an SQL expression that is evaluated against the row, so both updates must come
      // before it. Each file it yields gets an entry in storage.
      await sql.query(
        `insert into storage.objects (bucket_id, name, version, metadata)
         select 'design-content', file, gen_random_uuid(), '{"size": 1}' from "${relation}" r cross join unnest(${names}) shown (file) where id = $1`,
        [id],
      )
    }
    await noteUses(call, id)
    if (!(await isUsed(picture))) problems.push(`${relation}.${col} shows a picture that could be deleted`)
    await sql.query('rollback to savepoint shown')
  }
  await sql.query('savepoint waiting')
  const file = `${crypto.randomUUID()}/mug.png`
  // Without this check, a function that calls every file used would pass all the others.
  if (await isUsed(file, 'mail_assets')) problems.push('A file that nobody knows counts as used')
  // What people write together is a file of its own kind, in which names stand as they are.
  const shared = new Doc()
  shared.getMap('elements').set('cup', { imageStorageKey: file, opacity: 1 })
  const change = toBase64(encodeStateAsUpdate(shared))
  await sql.query('update design_shared_updates set change = $2, is_saved = false where id = $1', [id, change])
  // `noteUses` does not run between the update and this question, so the use must be found without
  // it.
  if (!(await isUsed(file))) problems.push('What people write together shows an image that could be deleted')
  const letter = `${crypto.randomUUID()}/offer.pdf`
  // The job carries only the id of the message. The path of the file stands in the message alone.
  await sql.query(
    `with waiting as (insert into outbox.messages (recipient, message) values ('a@kiln.example', $1) returning id)
     select internal.run_later('hand-over-mail', jsonb_build_object('id', id::text)) from waiting`,
    [{ attachments: [{ name: 'Offer', path: letter }] }],
  )
  if (!(await isUsed(letter, 'mail_assets'))) problems.push('A mail waits for a file that could be deleted')
  await sql.query('rollback to savepoint waiting')
  return problems
}
