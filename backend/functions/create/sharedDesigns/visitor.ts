import * as v from 'valibot'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'

/** Who speaks: the signed-in person, or a browser that keeps an id of its own and a name. */
export const visitorFields = {
  author_name: v.optional(v.nullable(v.pipe(v.string(), v.trim(), v.maxLength(80)))),
  anonymous_id: v.optional(v.pipe(v.string(), v.minLength(16), v.maxLength(100))),
}

type Sent = v.InferOutput<v.ObjectSchema<typeof visitorFields, undefined>>

export type Visitor = {
  user_id: string | null
  anonymous_id: string | null
  author_name: string
  author_avatar_url: string | null
}

/** An account has its own name, whatever the page sends. */
export async function visitorOf({ userId }: FunctionCall, sql: Sql, sent: Sent): Promise<Visitor> {
  if (!userId) {
    if (!sent.anonymous_id) throw new FunctionProblem(400, 'The browser did not say who it is')
    const author_name = sent.author_name || 'Guest'
    return { user_id: null, anonymous_id: sent.anonymous_id, author_name, author_avatar_url: null }
  }
  const [profile] = await sql.query<{ display_name: string; avatar_url: string | null }>(
    'select display_name, avatar_url from profiles where user_id = $1',
    [userId],
  )
  return {
    user_id: userId,
    anonymous_id: null,
    author_name: profile?.display_name || 'Guest',
    author_avatar_url: profile?.avatar_url ?? null,
  }
}
