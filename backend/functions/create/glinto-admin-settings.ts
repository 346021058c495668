import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { requireCoachRight } from './shortPosts/requireCoachRight'

/** What can be set, and between which numbers. */
const limits = { ideas_per_day: [1, 8], spare_ideas: [0, 12], weekly_plan: [0, 1] } as const
type Key = keyof typeof limits
const keys = Object.keys(limits) as Key[]

const body = v.union([
  v.object({ action: v.literal('list') }),
  v.object({ key: v.string(), value: v.union([v.number(), v.boolean()]) }),
])

/** Lists the settings of the coach of short posts, or changes one. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, body)
  if ('action' in asked) {
    await requireCoachRight(call, 'view')
    const read = 'select key, glinto_setting(key) as value from unnest($1::text[]) key'
    const rows = await call.asCaller((sql) => sql.query<{ key: Key; value: number }>(read, [keys]))
    return { settings: rows.map(({ key, value }) => ({ key, value, least: limits[key][0], most: limits[key][1] })) }
  }
  await requireCoachRight(call, 'edit')
  const key = keys.find((one) => one === asked.key)
  if (!key) throw new FunctionProblem(400, 'This setting no longer exists')
  const value = Number(asked.value)
  const [least, most] = limits[key]
  if (!Number.isInteger(value) || value < least || value > most)
    throw new FunctionProblem(400, `Choose a whole number from ${least} to ${most}`)
  const save =
    'insert into glinto_settings (key, value) values ($1, $2) on conflict (key) do update set value = excluded.value'
  await call.asCaller((sql) => sql.query(save, [key, value]))
  return { success: true }
})
