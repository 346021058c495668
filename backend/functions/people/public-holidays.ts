import * as v from 'valibot'
import { sendOutside } from '~/backend/server/connections/sendOutside'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const body = v.object({
  year: v.pipe(v.number(), v.integer(), v.minValue(1975), v.maxValue(2100)),
  country: v.pipe(v.string(), v.regex(/^[A-Z]{2}$/)),
})
const found = v.array(
  v.object({ date: v.pipe(v.string(), v.isoDate()), localName: v.optional(v.string()), name: v.string() }),
)

/** The holidays of a country whose rules we do not know ourselves, from the service of this copy. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const { year, country } = await readBody(call.request, body)
  const address = process.env.HOLIDAYS_ADDRESS
  if (!address) return { isConnected: false, holidays: [] }
  const url = `${address.replace(/\/$/, '')}/api/v3/PublicHolidays/${year}/${country}`
  const answer = await sendOutside({ title: 'The holiday service' }, { url })
  const read = v.safeParse(found, answer.ok ? await answer.json().catch(() => undefined) : undefined)
  if (!read.success) throw new FunctionProblem(502, 'The holiday service gave no list for this country')
  return {
    isConnected: true,
    holidays: read.output.map(({ date, localName, name }) => ({ date, name: localName ?? name })),
  }
})
