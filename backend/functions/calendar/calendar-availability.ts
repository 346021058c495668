import * as v from 'valibot'
import { requireMember } from '~/backend/functions/essentials/flow/requireMember'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { atHoursOf, availabilityOf, findSlots } from './planning/availability'
import { readPlanned } from './planning/readPlanned'

const id = v.pipe(v.string(), v.uuid())
const instant = v.pipe(v.string(), v.isoTimestamp())
const fields = {
  workspaceId: id,
  memberUserIds: v.pipe(v.array(id), v.maxLength(50)),
  start: instant,
  end: instant,
  /** The event that is being moved holds nobody back. */
  exceptEventId: v.optional(v.nullable(v.string())),
}
const question = v.variant('action', [
  v.object({ ...fields, action: v.literal('check') }),
  v.object({
    ...fields,
    action: v.literal('find-slots'),
    durationMinutes: v.pipe(v.number(), v.minValue(5), v.maxValue(8 * 60)),
    searchFrom: instant,
    searchTo: instant,
  }),
])

const twoWeeks = 15 * 86_400_000

/** Who of some colleagues is free at a time, or when all of them are. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, question)
  const planner = await requireMember(call, asked.workspaceId)
  const isSearch = asked.action === 'find-slots'
  const from = Date.parse(isSearch ? asked.searchFrom : asked.start)
  const to = Math.min(Date.parse(isSearch ? asked.searchTo : asked.end), from + twoWeeks)
  const { workspaceId, memberUserIds, exceptEventId } = asked
  const workOut = await call.asCaller((sql) =>
    readPlanned(sql, { workspaceId, memberUserIds, from, to, exceptEventId }),
  )
  const planned = await workOut()
  if (isSearch) {
    const others = planned.flatMap(([id, person]) => (id === planner ? [] : [person]))
    const slots = await findSlots(
      planned.map(([id, person]) => (id === planner ? atHoursOf(others, person) : person)),
      asked.durationMinutes * 60_000,
      { start: from, end: to },
    )
    return {
      slots: slots.map(({ start, end }) => ({
        start: new Date(start).toISOString(),
        end: new Date(end).toISOString(),
      })),
    }
  }
  return {
    availability: planned.map(([userId, person]) => ({
      userId,
      status: availabilityOf(person, { start: from, end: to }),
    })),
  }
})
