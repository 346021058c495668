import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'

const body = v.object({
  workspace_id: v.pipe(v.string(), v.uuid()),
  segment_id: v.optional(v.nullable(v.pipe(v.string(), v.uuid()))),
  filter_rules: v.optional(v.nullable(v.record(v.string(), v.array(v.string())))),
  preview_only: v.optional(v.boolean(), true),
  limit: v.optional(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(10_000)), 10),
})

type Person = { id: string; full_name: string; email: string | null; company: string | null }

/** How many people meet the conditions, and the first of them, as far as the caller may see them. */
export default edgeFunction(async (call) => {
  const { workspace_id, segment_id, filter_rules, limit } = await readBody(call.request, body)
  return call.asCaller(async (sql) => {
    const rules = filter_rules ? JSON.stringify(filter_rules) : null
    const [row] = await sql.query<{ count: number; contacts: Person[] }>(
      `with wanted as (select coalesce($2::jsonb, (select filter_rules from hub_campaign_segments where id = $3 and workspace_id = $1), '{}') as rules),
       found as materialized (
         select c.* from wanted cross join lateral filter_contacts($1, rules) c where $1 in (select my_workspaces('crm', 'view'))
         union all select c.* from wanted cross join lateral audience_people($1, rules) c where $1 not in (select my_workspaces('crm', 'view')))
       select (select count(*)::int from found) as count, coalesce((select jsonb_agg(to_jsonb(f)) from (
         select c.id, c.full_name, c.email, o.name as company from found c left join hub_companies o on o.id = c.company_id
         order by c.full_name collate natural_order, c.id limit $4) f), '[]') as contacts`,
      [workspace_id, rules, segment_id ?? null, limit],
    )
    return { count: row?.count ?? 0, contacts: row?.contacts ?? [] }
  })
})
