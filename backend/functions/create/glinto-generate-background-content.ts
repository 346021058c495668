import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { askForIdeas, day as anyDay, hasAI, readCreator, ruled } from './shortPosts/coach'
import { holidaysAhead } from './shortPosts/holidaysAhead'
import { plainIdeas } from './shortPosts/patterns'
import { trendsFor } from './shortPosts/seasons'

const body = v.object({ day: anyDay, workspace_id: v.nullish(v.pipe(v.string(), v.uuid())) })

/**
 * Fills the ideas of a day. `is_fresh` says that none was missing. What stands there from earlier days and nobody
 * worked on makes room.
 */
export default edgeFunction(async (call) => {
  const { day, workspace_id } = await readBody(call.request, body)
  if (Math.abs(Date.parse(day) - Date.now()) > 2 * 86_400_000)
    throw new FunctionProblem(400, 'Ideas are made for today')
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const fill = () =>
    call.asCaller(async (sql) => {
      const [row] = await sql.query<{ missing: number }>('select fill_glinto_day($1) as missing', [day])
      return row?.missing ?? 0
    })
  const { skipped, open, wanted, spare } = await call.asCaller(async (sql) => {
    const [known] = await sql.query<{ skipped: object[]; open: number; wanted: number; spare: number }>(
      `select coalesce((select jsonb_agg(s) from (
           select headline, skip_reason as reason, skip_details as details from glinto_content_suggestions
           where user_id = auth.uid() and status = 'skipped' order by updated_at desc limit 20) s), '[]') as skipped,
         (select count(*)::int from glinto_content_suggestions where user_id = auth.uid() and proposed_on = $1
           and coalesce(scheduled_date, $1) = $1 and status in ('pending', 'viewed')) as open,
         glinto_setting('ideas_per_day') as wanted, glinto_setting('spare_ideas') as spare`,
      [day],
    )
    return known ?? { skipped: [], open: 0, wanted: 4, spare: 4 }
  })
  if (open >= wanted) return { is_fresh: true }
  if ((await fill()) === 0) return { is_fresh: false }

  const creator = await readCreator(call)
  const trends = trendsFor(creator, day)
  // A day has its ideas also when the AI has none.
  const written = hasAI(creator)
    ? await askForIdeas(creator, wanted + spare, { day, trends, skipped }).catch(() => undefined)
    : undefined
  const holidays = holidaysAhead(creator.country, day, 21, creator.language)
  const ideas = written ?? plainIdeas(day, creator, holidays, 12).map((idea) => ruled(creator, idea))
  await call.asCaller(async (sql) => {
    const rows = ideas.map((idea, place) => ({ ...idea, place, effort_level: 'easy', is_plain: !written }))
    await sql.query(
      `delete from glinto_content_suggestions where user_id = auth.uid() and is_proposal and scheduled_date < $1
         and status in ('pending', 'viewed')`,
      [day],
    )
    await sql.query('delete from glinto_content_pregenerated where user_id = auth.uid() and prepared_for < $1', [day])
    // Another tab may have asked at the same time, and what somebody has seen or skipped today does not come back.
    await sql.query(
      `insert into glinto_content_pregenerated (prepared_for, workspace_id, idea)
       select $1, $2, idea from jsonb_array_elements($3::jsonb) idea
       where not exists (select from glinto_content_suggestions s where s.user_id = auth.uid()
           and s.headline = idea ->> 'headline' and s.proposed_on >= $1::date - 1)
         and not exists (select from glinto_content_pregenerated p where p.user_id = auth.uid()
           and p.used_at is null and p.idea ->> 'headline' = idea ->> 'headline')`,
      [day, workspace_id ?? null, JSON.stringify(rows)],
    )
  })
  const missing = await fill()
  return { is_fresh: missing >= wanted - open }
})
