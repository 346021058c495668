import { createHash } from 'node:crypto'
import { setTimeout } from 'node:timers/promises'
import type { Backend } from '~/backend/server/backend'
import { connectionTo } from '~/backend/server/connections/connectionTo'
import { readFields, sendOutside } from '~/backend/server/connections/sendOutside'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

const home = 'https://api.stripe.com/v1'

export type StripeFields = { [name: string]: string | number | boolean | undefined | StripeFields | StripeFields[] }

/** "metadata[invoice_id]=…", "line_items[0][price]=…" */
function pairsOf(fields: StripeFields | StripeFields[], prefix = ''): [string, string][] {
  return Object.entries(fields).flatMap(([name, value]) => {
    const key = prefix ? `${prefix}[${name}]` : name
    if (value === undefined) return []
    return typeof value === 'object' ? pairsOf(value, key) : [[key, String(value)] as [string, string]]
  })
}

/** What Stripe says of a refusal, in its own words where they are about what was sent. */
async function problemOf(answer: Response): Promise<FunctionProblem> {
  const { error } = await readFields(answer)
  const said = typeof error === 'object' && error !== null && 'message' in error ? String(error.message) : ''
  if (answer.status === 401) return new FunctionProblem(409, 'Stripe no longer accepts the key. Connect it again')
  if (answer.status === 403) {
    return new FunctionProblem(409, 'The key may not do this at Stripe. Give it access there, or connect another one')
  }
  if (answer.status < 500 && said) return new FunctionProblem(422, said)
  return new FunctionProblem(502, 'Stripe could not answer. Try again in a few minutes')
}

export type Stripe = Awaited<ReturnType<typeof openStripe>>

type Sent = { method?: string; headers?: Record<string, string>; body?: string }
type Fetch = (url: string, sent?: Sent) => Promise<Response>

/** Stripe with the key of the workspace. Check first that whoever asks may use it. */
export async function openStripe(backend: Backend, workspaceId: string) {
  const { fetch } = await connectionTo(backend, 'stripe', { workspaceId })
  return speakTo(fetch)
}

/** Stripe with the platform's own key, for what workspaces buy from it. */
export function openPlatformStripe(): Stripe {
  const key = process.env.PLATFORM_STRIPE_KEY
  if (!key) throw new FunctionProblem(503, 'Payments to the platform are not set up')
  return speakTo((url, { headers, ...init } = {}) =>
    sendOutside({ title: 'Stripe' }, { url, ...init, headers: { ...headers, authorization: `Bearer ${key}` } }),
  )
}

function speakTo(fetch: Fetch) {
  const read = async <Answer>(answer: Response): Promise<Answer> => {
    if (!answer.ok) throw await problemOf(answer)
    return answer.json()
  }
  return {
    get: async <Answer>(path: string) => read<Answer>(await fetch(`${home}/${path}`)),
    /** None where this account has no such thing. */
    find: async <Answer>(path: string) => {
      const answer = await fetch(`${home}/${path}`)
      return answer.status === 404 ? undefined : read<Answer>(answer)
    },
    /** The same fields for the same `subject` make one thing, however often they are sent. */
    post: async <Answer>(path: string, fields: StripeFields, subject: string) => {
      const body = new URLSearchParams(pairsOf(fields)).toString()
      const mark = createHash('sha256').update(`${path} ${subject} ${body}`).digest('hex')
      const headers = { 'content-type': 'application/x-www-form-urlencoded', 'idempotency-key': mark }
      for (let tries = 1; ; tries++) {
        // oxlint-disable-next-line no-await-in-loop
        const answer = await fetch(`${home}/${path}`, { method: 'POST', headers, body })
        // Somebody else is asking for the same at this moment, as when an invoice is open in two tabs.
        if (answer.status !== 409 || tries === 5) return read<Answer>(answer)
        // oxlint-disable-next-line no-await-in-loop
        await setTimeout(200 * tries)
      }
    },
  }
}
