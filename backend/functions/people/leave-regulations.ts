import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { countryCode } from '~/packages/core/countries'
import { statutory, type Award } from './regulations/statutory'

const words = v.pipe(v.string(), v.maxLength(200))
const body = v.object({ jurisdiction: words, contract_type: v.optional(words) })

/** What the law of a country grants at least, with the year from which we know it. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const { jurisdiction, contract_type } = await readBody(call.request, body)
  const refuse = (error: string): { awards: Award[]; error?: string } => ({ awards: [], error })
  if (contract_type === 'contractor') return refuse('The law grants contractors no leave')
  // "California, United States" lies in the country that comes last.
  const award = jurisdiction
    .split(',')
    .map(countryCode)
    .findLast((code) => code && statutory[code])
  if (!award) return refuse('We hold no rules for this country. Enter them by hand')
  return { awards: [statutory[award]!] }
})
