import * as v from 'valibot'
import { readAgreed } from '~/backend/server/connections/sendOutside'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

type Fetch = (url: string) => Promise<Response>

const home = 'https://api.wise.com'
const number = v.union([v.number(), v.string()])
const profiles = v.array(
  v.object({
    id: number,
    type: v.string(),
    details: v.optional(
      v.object({ name: v.optional(v.string()), firstName: v.optional(v.string()), lastName: v.optional(v.string()) }),
    ),
  }),
)
const balances = v.array(v.object({ id: number, currency: v.string(), amount: v.object({ value: v.number() }) }))
const statement = v.object({
  transactions: v.array(
    v.object({
      date: v.string(),
      amount: v.object({ value: v.number() }),
      referenceNumber: v.string(),
      details: v.object({
        description: v.optional(v.string(), ''),
        merchant: v.nullish(v.object({ name: v.nullish(v.string()) })),
      }),
    }),
  ),
})

/** Wise wants a person to approve this there, or by another key. */
export class ApprovalWanted extends FunctionProblem {
  constructor() {
    super(409, 'Wise asks for a further approval before it shows statements. Give it there, then sync again')
  }
}

async function read<T extends v.GenericSchema>(fetch: Fetch, path: string, schema: T): Promise<v.InferOutput<T>> {
  const answer = await fetch(home + path)
  if (answer.ok) return readAgreed(schema, answer)
  await answer.body?.cancel()
  if (answer.headers.has('x-2fa-approval')) throw new ApprovalWanted()
  if (answer.status === 401)
    throw new FunctionProblem(422, 'Wise does not know this key. Copy it again from your Wise account')
  if (answer.status === 403) throw new FunctionProblem(409, 'This key may not read statements at Wise')
  throw new FunctionProblem(502, 'Wise could not answer. Try again in a few minutes')
}

const nameOf = ({ id, details }: v.InferOutput<typeof profiles>[number]) =>
  details?.name || [details?.firstName, details?.lastName].filter(Boolean).join(' ') || String(id)

const readBalances = (fetch: Fetch, profileId: string) =>
  read(fetch, `/v4/profiles/${encodeURIComponent(profileId)}/balances?types=STANDARD`, balances)

/** Whose money the key can see, and in which currencies it is held. */
export async function readProfiles(fetch: Fetch) {
  const found = await read(fetch, '/v1/profiles', profiles)
  return Promise.all(
    found.map(async (profile) => {
      const id = String(profile.id)
      const held = await readBalances(fetch, id)
      return { id, type: profile.type, name: nameOf(profile), currencies: held.map(({ currency }) => currency) }
    }),
  )
}

/** As long as Wise gives in one statement. */
const longest = 469 * 24 * 3600_000

/** What a profile holds in a currency, and its lines of the last year. */
export async function readStatement(fetch: Fetch, profileId: string, currency: string) {
  const held = (await readBalances(fetch, profileId)).find((one) => one.currency === currency)
  if (!held) throw new FunctionProblem(409, `This profile holds no ${currency} at Wise`)
  const now = Date.now()
  const span = new URLSearchParams({
    currency,
    intervalStart: new Date(now - longest).toISOString(),
    intervalEnd: new Date(now).toISOString(),
    type: 'COMPACT',
  })
  const path = `/v1/profiles/${encodeURIComponent(profileId)}/balance-statements/${held.id}/statement.json?${span}`
  const { transactions } = await read(fetch, path, statement)
  return {
    balance: held.amount.value,
    lines: transactions.map(({ date, amount, referenceNumber, details }) => ({
      // A payment and its fee share a number.
      id: `${referenceNumber} ${amount.value}`,
      date: date.slice(0, 10),
      amount: amount.value,
      description: details.description,
      merchant: details.merchant?.name ?? null,
    })),
  }
}
