import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'

const id = v.pipe(v.string(), v.uuid())
const text = v.nullish(v.string())
const body = v.object({
  id: v.optional(id),
  workspace_id: id,
  folder_id: v.nullish(id),
  name: v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(500)),
  title: text,
  description: text,
  type: v.optional(v.string(), 'other'),
  url: text,
  web_edit_url: text,
  thumbnail_url: text,
  size: v.optional(v.pipe(v.number(), v.integer(), v.minValue(0)), 0),
  state: v.optional(v.picklist(['draft', 'active']), 'active'),
  tags: v.optional(v.array(v.string()), []),
  checksum: v.nullish(v.pipe(v.string(), v.regex(/^[0-9a-f]{64}$/))),
  metadata: v.optional(v.record(v.string(), v.unknown()), {}),
})

/** Lists a stored file in the library. Sent twice with one id, it stands there once. */
export default edgeFunction(async (call) => {
  const { id: given, ...row } = await readBody(call.request, body)
  const columns = Object.keys(row)
  const [asset] = await call.asCaller(async (sql) => {
    const made = await sql.query(
      `insert into assets (id, user_id, ${columns.join(', ')})
      select coalesce($1::uuid, gen_random_uuid()), auth.uid(), ${columns.map((name) => `r.${name}`).join(', ')}
      from jsonb_populate_record(null::assets, $2) r on conflict (id) do nothing returning *`,
      [given ?? null, JSON.stringify(row)],
    )
    return made.length > 0 ? made : sql.query('select * from assets where id = $1', [given])
  })
  return { asset }
})
