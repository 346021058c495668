import * as v from 'valibot'
import { sendOutside } from '~/backend/server/connections/sendOutside'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

const answer = v.looseObject({
  error: v.optional(v.string()),
  status: v.optional(v.string()),
  sslStatus: v.optional(v.string()),
  expirationDate: v.optional(v.string()),
  newExpirationDate: v.optional(v.string()),
  warning: v.optional(v.string()),
  results: v.optional(
    v.array(
      v.object({
        domain: v.string(),
        available: v.boolean(),
        price: v.number(),
        renewal_price: v.optional(v.number()),
        currency: v.pipe(v.string(), v.toUpperCase()),
      }),
    ),
  ),
})

type Wish =
  | { action: 'info' }
  | { action: 'search'; tlds: string[] }
  | { action: 'renew'; years: number; request_id: string }
  | { action: 'register'; years: number; request_id: string; points_to: string }

/**
 * Asks the registrar at REGISTRAR_ADDRESS about a domain, as JSON with `domain` and `action`. What costs something has a
 * `request_id`: by it the registrar knows what it has done already, and charges it once.
 */
export async function askRegistrar(domain: string, wish: Wish): Promise<v.InferOutput<typeof answer>> {
  const url = process.env.REGISTRAR_ADDRESS
  if (!url) throw new FunctionProblem(503, 'No registrar is connected')
  const said = await sendOutside(
    { title: 'The registrar' },
    {
      url,
      method: 'POST',
      headers: { authorization: `Bearer ${process.env.REGISTRAR_KEY ?? ''}`, 'content-type': 'application/json' },
      body: JSON.stringify({ domain, ...wish }),
    },
  ).catch(() => {
    throw new FunctionProblem(502, 'The registrar does not answer. Try again in a few minutes')
  })
  const { success, output } = v.safeParse(answer, await said.json().catch(() => undefined))
  if (success && output.error) return output
  if (!said.ok || !success) throw new FunctionProblem(502, `The registrar answered ${said.status}`)
  return output
}
