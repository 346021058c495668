import * as v from 'valibot'
import { promptJob } from '~/backend/server/jobs/job'
import { letterIn } from '~/packages/core/languages/letterIn'

type Ending = { owner: string | null; name: string; end: string; language: string | null; home: string }

/** Those who look after the supplier and are still here, else whoever entered the end. */
const ending = `
  select owner, s.name, s.contract_end_date::text as end, internal.country_of(s.workspace_id) as home,
    coalesce((select locale from profiles where user_id = owner), internal.language_of(s.workspace_id)) as language
  from suppliers s cross join lateral (
    select array_agg(m.user_id) as ids from memberships m
    where m.workspace_id = s.workspace_id and m.user_id = any (s.owner_user_ids) and is_live(m)) here
    cross join unnest(coalesce(here.ids, array[coalesce($2::uuid, s.created_by)])) owner
  where s.id = $1 and s.contract_end_date is not null
    and (owner is null or exists (select from memberships m where m.workspace_id = s.workspace_id and m.user_id = owner and is_live(m)))`

/** Once for each end, however often this runs. */
const plan = `
  insert into hub_tasks (workspace_id, title, description, source, due_date, assigned_to, related_company_id, created_by)
  select s.workspace_id, $3, $4, 'supplier ' || s.id,
    (case when s.contract_end_date - 30 > today then s.contract_end_date - 30 else greatest(today, s.contract_end_date) end)::text,
    $2, s.company_id, $5
  from suppliers s, lateral (select (now() at time zone internal.zone_of(s.workspace_id))::date as today) days
  where s.id = $1 and not exists (select from hub_tasks t where t.workspace_id = s.workspace_id and t.source = 'supplier ' || s.id
    and t.assigned_to is not distinct from $2::uuid and t.deleted_at is null and t.status not in ('done', 'cancelled'))`

/** Gives those who look after a supplier a task before its contract ends, in their language. */
export default promptJob(
  v.object({ supplier_id: v.string(), by: v.nullish(v.string()) }),
  ({ supplier_id, by }, call) =>
    call.finish(async (sql) => {
      // Whoever gets the task reads from whom, and nobody hears of their own.
      if (by) await sql.query(`select set_config('request.jwt.claims', $1, true)`, [JSON.stringify({ sub: by })])
      for (const { owner, name, end, language, home } of await sql.query<Ending>(ending, [supplier_id, by ?? null])) {
        const { t, day } = letterIn(language, home)
        const title = t('letters:contract.ends', 'Contract with {{name}} ends on {{date}}', { name, date: day(end) })
        const text = t('letters:contract.text', 'Renew it, change it or let it end.')
        // oxlint-disable-next-line no-await-in-loop -- one transaction takes one after the other
        await sql.query(plan, [supplier_id, owner, title, text, by ?? null])
      }
    }),
)
