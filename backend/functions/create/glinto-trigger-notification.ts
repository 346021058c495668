import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const body = v.object({ trigger: v.picklist(['weekly_summary']) })

/** Tells whoever asks, and nobody else, that their plan has changed: once for each week of the plan, which begins on Thursday. */
export default edgeFunction(async ({ request, userId, asService }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  await readBody(request, body)
  const told = await asService((sql) =>
    sql.query(
      `insert into notifications (user_id, type, title, message, link, dedupe_key)
       select user_id, 'short_post_plan', 'Your growth plan for this week is ready', 'See what brings you further until Thursday',
         '/create/glinto?tab=me&page=growth', 'short_post_plan_' || floor(extract(epoch from now()) / 604800)
       from glinto_creator_profiles where user_id = $1 and onboarded_at is not null and glinto_setting('weekly_plan') = 1
         and internal.wants_glinto_news(user_id, 'growth_plan')
       on conflict (user_id, dedupe_key) do nothing returning id`,
      [userId],
    ),
  )
  return { success: told.length > 0 }
})
