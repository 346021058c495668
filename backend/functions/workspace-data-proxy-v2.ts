import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { answerRest } from '~/backend/server/rest/answerRest'
import { proxyRequest, tableRequest, type ProxyRequest } from './dataProxy/tableRequest'

type Answer = { status: number; body: unknown }

async function run(wanted: ProxyRequest, { request, from, backend }: FunctionCall): Promise<Answer> {
  const inner = tableRequest(wanted, new URL(request.url).origin, request.headers.get('authorization') ?? '')
  const answer = await answerRest({ request: inner, url: new URL(inner.url), from }, backend)
  const body: unknown = await answer.json().catch(() => null)
  if (!answer.ok) {
    const { message, code } = body as { message?: string; code?: string }
    return { status: answer.status, body: { error: message ?? 'Request failed', code } }
  }
  const total = answer.headers.get('content-range')?.split('/')[1]
  const counted = wanted.count && total ? { count: Number(total) } : {}
  if (!wanted.maybe_single || !Array.isArray(body)) return { status: 200, body: { data: body, ...counted } }
  if (body.length > 1) return { status: 406, body: { error: 'More than one row fits', code: 'PGRST116' } }
  return { status: 200, body: { data: body[0] ?? null, ...counted } }
}

const remembered = new Map<string, Promise<Answer>>()
const most = 2000

/** A change that is sent again, because its answer was lost, gets the first answer and happens once. */
function runOnce(key: string, work: () => Promise<Answer>): Promise<Answer> {
  const known = remembered.get(key)
  if (known) return known
  const answer = work()
  remembered.set(key, answer)
  const forget = () => remembered.delete(key)
  answer.then(({ status }) => status !== 200 && forget(), forget)
  const [oldest] = remembered.keys()
  if (remembered.size > most && oldest) remembered.delete(oldest)
  return answer
}

/** Reads and changes rows of one workspace under the row rules of whoever calls. */
export default edgeFunction(async (call) => {
  const { request, userId } = call
  if (!userId) throw new FunctionProblem(401, 'Nobody is signed in')
  const wanted = await readBody(request, proxyRequest)
  const { operation, filters, match } = wanted
  const changesRows = operation === 'update' || operation === 'delete'
  if (changesRows && filters.length === 0 && Object.keys(match).length === 0) {
    throw new FunctionProblem(400, `To ${operation} rows, say which ones`)
  }
  const id = request.headers.get('x-request-id')
  const isRepeatable = operation === 'select' || !id
  const { status, body } = await (isRepeatable
    ? run(wanted, call)
    : runOnce(`${userId} ${id}`, () => run(wanted, call)))
  return Response.json(body, { status })
})
