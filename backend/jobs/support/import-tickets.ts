/*
 * Imports old tickets in parts and keeps the progress of the background job up to date. Each part
 * is inserted, noted as progress and counted in one database call, and the counts add up to the
 * number of new tickets. The last step marks the job as done and tells whoever started it how many
 * were new and how many were there before.
 */
import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'

/**
 * Rows hold nothing but texts; the insert turns them into dates and ids. Each row needs an id of
 * its own made beforehand, as the counting relies on it.
 */
const payload = v.object({
  id: v.string(),
  workspace_id: v.string(),
  user_id: v.string(),
  rows: v.array(v.record(v.string(), v.string())),
})

const atATime = 100

/**
 * Old tickets begin nothing: no workflow, no mail, no news. They stand in the stage of their status where the pipeline has one.
 * A number that is taken means that the ticket is there already.
 */
const add = `
  insert into hub_support_tickets (id, workspace_id, created_by, created_at, ticket_number, subject, description, status, priority, category,
    channel, source, customer_name, customer_email, contact_id, assigned_to, resolved_at, tags, overdue_told_at, solution_told_at,
    support_pipeline_stage_id)
  select r.id, $1, $2, coalesce(r.created_at, clock_timestamp()), r.ticket_number, left(r.subject, 300), r.description, coalesce(r.status, 'open'),
    coalesce(r.priority, 'medium'), coalesce(r.category, 'general'), 'import', 'import', r.customer_name, r.customer_email,
    (select id from hub_contacts where workspace_id = $1 and lower(email) = lower(r.customer_email) and deleted_at is null
     order by created_at limit 1),
    (select m.user_id from memberships m join profiles p on p.user_id = m.user_id
     where m.workspace_id = $1 and is_live(m) and lower(p.email) = lower(r.assignee_email)),
    coalesce(r.resolved_at, case when is_solved(r.status) then coalesce(r.created_at, now()) end),
    regexp_split_to_array(nullif(btrim(r.tags, ' ,;'), ''), ' *[,;] *'), now(), now(),
    (select s.id from support_pipelines p join support_pipeline_stages s on s.pipeline_id = p.id
     where p.workspace_id = $1 and p.is_default and s.maps_to_status = coalesce(r.status, 'open') order by s.sort_order limit 1)
  from jsonb_to_recordset($3) as r (id uuid, ticket_number text, subject text, description text, status text, priority text, category text,
    customer_name text, customer_email text, assignee_email text, tags text, created_at timestamptz, resolved_at timestamptz)
  on conflict do nothing`

/**
 * Marks the job as done and writes the news in one statement. With 250 rows of which 247 are in,
 * it says "247 new, 3 already here"; with none left over, only "250 new". The key made of the
 * job's id keeps a second run from telling it again.
 */
const end = `
  with done as (update background_jobs set status = 'done', progress = 100 where id = $1 returning *)
  insert into notifications (user_id, workspace_id, type, title, message, link, dedupe_key)
  select user_id, workspace_id, 'import_done', 'Imported: ' || title,
    format('%s new%s', $2::int, case when $3::int > 0 then format(', %s already here', $3::int) else '' end),
    '/customers/support', 'import ' || id
  from done on conflict do nothing`

/** Brings old tickets in, some hundred at a time, so that nobody has to wait for them. */
export default job(payload, async ({ id, workspace_id, user_id, rows }, { asService, finish }) => {
  // Without rows the loop does not run, and the job still ends, with "0 new".
  let count = 0
  for (let first = 0; first < rows.length; first += atATime) {
    const part = rows.slice(first, first + atATime)
    const ids = part.map((row) => row.id)
    // Counts the part at hand as done: 250 rows give 40, 80 and 100. The last part may be shorter,
    // which is why its real length is added.
    const progress = (100 * (first + part.length)) / rows.length
    // oxlint-disable-next-line no-await-in-loop -- others come in between
    count += await asService(async (sql) => {
      // The setting lasts only until the transaction ends, so each part has to set it again,
      // before its insert.
      await sql.query(`select set_config('zorvex.loads_samples', 'yes', true)`)
      await sql.query(add, [workspace_id, user_id, JSON.stringify(part)])
      await sql.query('update background_jobs set progress = $2 where id = $1', [id, progress])
      // Counts by id what is in the table now, not what this insert added. A row skipped for its
      // taken number is not found under its new id, while a part that runs a second time still
      // counts its own rows as new.
      return (await sql.query('select from hub_support_tickets where id = any ($1)', [ids])).length
    })
  }
  await finish((sql) => sql.query(end, [id, count, rows.length - count]))
})
