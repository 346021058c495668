import { setTimeout as wait } from 'node:timers/promises'
import * as v from 'valibot'
import { FunctionProblem, type FunctionCall } from './edgeFunction'

/** All attempts at one request carry the same. */
export const requestId = v.optional(v.pipe(v.string(), v.uuid()))

type Given = { answer: unknown }

/**
 * Does the work of a request once. An attempt that comes later, because the first answer was lost or took long, gets that
 * answer again. Long work asks before it keeps anything whether somebody still waits for it.
 */
export async function answerOnce<Answer extends object>(
  { userId, asService }: FunctionCall,
  id: string | undefined,
  work: (isAwaited: () => Promise<boolean>) => Promise<Answer>,
): Promise<Answer> {
  if (!id) return work(() => Promise.resolve(true))
  const key = [userId, id]
  const isAwaited = async () => {
    const read = 'select 1 from internal.given_answers where (user_id, request_id) = ($1, $2)'
    return (await asService((sql) => sql.query(read, key))).length > 0
  }
  const claimed = await asService((sql) =>
    sql.query(
      `with old as (delete from internal.given_answers where begun_at < now() - interval '1 day')
       insert into internal.given_answers (user_id, request_id) values ($1, $2)
       on conflict (user_id, request_id) do update set begun_at = now()
         where given_answers.answer is null and given_answers.begun_at < now() - interval '2 minutes'
       returning user_id`,
      key,
    ),
  )
  if (claimed.length > 0) {
    try {
      const answer = await work(isAwaited)
      const keep = 'update internal.given_answers set answer = $3 where (user_id, request_id) = ($1, $2)'
      await asService((sql) => sql.query(keep, [...key, JSON.stringify(answer)]))
      return answer
    } catch (error) {
      const forget = 'delete from internal.given_answers where (user_id, request_id) = ($1, $2)'
      await asService((sql) => sql.query(forget, key))
      throw error
    }
  }
  for (let tries = 0; tries < 200; tries += 1) {
    const read = 'select answer from internal.given_answers where (user_id, request_id) = ($1, $2)'
    const [given] = await asService((sql) => sql.query<Given>(read, key))
    if (!given) break
    // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- The same work has written it.
    if (given.answer) return given.answer as Answer
    await wait(300)
  }
  throw new FunctionProblem(503, 'The first attempt has not finished. Try again')
}
