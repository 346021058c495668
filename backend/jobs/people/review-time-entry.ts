import * as v from 'valibot'
import { providerFor } from '~/backend/functions/core/ai/provider'
import { reviewWords } from '~/backend/functions/people/time/reviewWords'
import { job } from '~/backend/server/jobs/job'
import { type ActivityEvent, buildTimeEntryFlags } from '~/packages/core/time/entryFlags'

type Entry = {
  workspace_id: string
  description: string | null
  duration_seconds: number
  tags: string[] | null
  project_name: string | null
  activity: ActivityEvent[]
  is_real_work: boolean | null
  /** The workspace may do without the question about hours in which nothing happened. */
  is_checked: boolean
}

/** How the activity of a timer is told to the provider: what was done, without its moments. */
const summaryOf = (activity: ActivityEvent[]) =>
  [...new Set(activity.map(({ title }) => title))].slice(0, 20).join('; ')

/** Looks at the hours of a timer that has stopped: how well its words tell them, and what a manager may want to ask. */
export default job(v.object({ entry_id: v.string() }), async ({ entry_id }, { asService, finish, backend }) => {
  const entry = await asService(async (sql) => {
    const [found] = await sql.query<Entry>(
      `select t.workspace_id, t.description, t.duration_seconds, t.tags, t.is_real_work, p.name as project_name,
         coalesce(w.settings -> 'attendance_tracking' -> 'activity_check_enabled' <> 'false', true) as is_checked, coalesce((select jsonb_agg(a) from
         internal.activity_of(t.workspace_id, t.user_id, t.start_time, t.end_time, 50, 0) a), '[]') as activity
       from time_entries t join workspaces w on w.id = t.workspace_id left join projects p on p.id = t.project_id where t.id = $1 and t.end_time is not null`,
      [entry_id],
    )
    return found
  })
  if (!entry) return
  const provider = providerFor(entry.workspace_id, backend.database)
  const { description, duration_seconds: elapsedSeconds, activity: platformActivity, project_name, tags } = entry
  const isIdle = platformActivity.length === 0
  // A provider that does not answer leaves the hours as they are.
  const review =
    provider && description?.trim()
      ? await reviewWords(provider, {
          description,
          duration_minutes: Math.round(elapsedSeconds / 60),
          project_name,
          tags,
          ...(isIdle ? { zero_activity: true } : { activity_summary: summaryOf(platformActivity) }),
        }).catch(() => undefined)
      : undefined
  const flags = entry.is_checked
    ? buildTimeEntryFlags({
        elapsedSeconds,
        platformActivity,
        ai: review?.internal,
        aiScore: review?.score,
        confirmedRealDespiteIdle: isIdle && entry.is_real_work === true,
      })
    : undefined
  await finish(async (sql) => {
    await sql.query(
      `update time_entries set ai_review_score = $2, ai_review_sufficient = coalesce($3, false), internal_flags = $4 where id = $1`,
      [entry_id, review?.score ?? null, review?.sufficient ?? null, flags ?? null],
    )
    if (!review) return
    await sql.query(
      `insert into time_entry_reviews (time_entry_id, workspace_id, score, sufficient, feedback, suggestions) values ($1, $2, $3, $4, $5, $6)
       on conflict (time_entry_id) do update set score = excluded.score, sufficient = excluded.sufficient, feedback = excluded.feedback,
         suggestions = excluded.suggestions`,
      [
        entry_id,
        entry.workspace_id,
        review.score,
        review.sufficient,
        review.feedback,
        JSON.stringify(review.suggestions),
      ],
    )
  })
})
