import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import type { Database } from '~/packages/db/database.types'
import { answerOnce, requestId } from '~/backend/server/functions/answerOnce'
import { askForPost, contentType, day, hasAI, readCreator, ruled, words } from './shortPosts/coach'
import { plainDraft } from './shortPosts/patterns'

type Suggestion = Database['public']['Tables']['glinto_content_suggestions']['Row']

const body = v.object({
  eventType: v.optional(v.picklist(['holiday', 'local', 'trending', 'ai']), 'ai'),
  eventTitle: v.pipe(words(500), v.nonEmpty()),
  eventDescription: v.optional(words(5000), ''),
  contentType,
  scheduledDate: day,
  /** The post that gets the script; without it there is a new one. */
  suggestionId: v.optional(v.pipe(v.string(), v.uuid())),
  workspace_id: v.nullish(v.pipe(v.string(), v.uuid())),
  request_id: requestId,
})

/** Writes the script for a day, a subject or an idea, stores it, and counts its points. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, body)
  const { eventType, eventTitle, eventDescription, scheduledDate, suggestionId } = asked
  const creator = await readCreator(call)
  return answerOnce(call, asked.request_id, async (isAwaited) => {
    const about = { event: eventTitle, description: eventDescription, kind: eventType, content_type: asked.contentType }
    const post = hasAI(creator)
      ? await askForPost(creator, { ...about, day: scheduledDate })
      : ruled(creator, plainDraft(eventTitle, asked.contentType, creator))
    const is_plain = !hasAI(creator)
    if (!(await isAwaited())) throw new FunctionProblem(409, 'Writing was stopped')
    return call.asCaller(async (sql) => {
      const values = [post.script_content, post.caption, post.hashtags, post.cta, is_plain]
      const [suggestion] = suggestionId
        ? await sql.query<Suggestion>(
            `update glinto_content_suggestions set script_content = $1, caption = coalesce(nullif(caption, ''), $2),
               hashtags = case when hashtags = '{}' then $3 else hashtags end, cta = coalesce(cta, $4), is_plain = $5
             where id = $6 and user_id = auth.uid() returning *`,
            [...values, suggestionId],
          )
        : await sql.query<Suggestion>(
            `insert into glinto_content_suggestions (script_content, caption, hashtags, cta, is_plain, headline, why_it_matters,
               content_type, effort_minutes, effort_level, source_type, source_event, scheduled_date, workspace_id)
             values ($1, $2, $3, $4, $5, $6, $7, $8, $9, 'easy', $10, $11, $12, $13) returning *`,
            [
              ...values,
              post.headline,
              post.why_it_matters,
              asked.contentType,
              post.effort_minutes,
              eventType,
              eventTitle,
              scheduledDate,
              asked.workspace_id,
            ],
          )
      if (!suggestion) throw new FunctionProblem(404, 'This post no longer exists')
      const track = `select xp_earned from track_glinto_activity('script_created', $1)`
      const [points] = await sql.query<{ xp_earned: number }>(track, [suggestion.id])
      return { suggestion, xp_earned: points?.xp_earned ?? 0 }
    })
  })
})
