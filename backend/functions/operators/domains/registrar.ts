import * as v from 'valibot'
import { sendOutside } from '~/backend/server/connections/sendOutside'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

const answer = v.looseObject({
  error: v.optional(v.string()),
  status: v.optional(v.string()),
  sslStatus: v.optional(v.string()),
  expirationDate: v.optional(v.string()),
  newExpirationDate: v.optional(v.string()),
})

type Wish = { action: 'info' } | { action: 'renew'; years: number; request_id: string }

/**
 * Asks the registrar at REGISTRAR_ADDRESS about a domain, as JSON with `domain` and `action`. A renewal has a `request_id`: by it
 * the registrar knows one that it has done already, and charges it once.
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
    throw new FunctionProblem(502, 'The registrar does not answer. Try again in a few minutes.')
  })
  const { success, output } = v.safeParse(answer, await said.json().catch(() => undefined))
  if (success && output.error) return output
  if (!said.ok || !success) throw new FunctionProblem(502, `The registrar answered ${said.status}`)
  return output
}
