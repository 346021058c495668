import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { answerRest } from '~/backend/server/rest/answerRest'
import { readTableAnswer, tableRequest } from '~/packages/db/tableRequest'
import { proxyRequest, type ProxyRequest } from './dataProxy/proxyRequest'

type Answer = { status: number; body: unknown }

async function run(wanted: ProxyRequest, { request, from, backend }: FunctionCall): Promise<Answer> {
  const inner = tableRequest(wanted, new URL(request.url).origin, request.headers.get('authorization') ?? '')
  const answer = await answerRest({ request: inner, url: new URL(inner.url), from }, backend)
  const { status, data, error, count } = await readTableAnswer(answer, wanted)
  if (error) return { status, body: { error: error.message, code: error.code } }
  return { status: 200, body: { data, count } }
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
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const wanted = await readBody(request, proxyRequest)
  const { operation, filters, match } = wanted
  const changesRows = operation === 'update' || operation === 'delete'
  if (changesRows && filters.length === 0 && Object.keys(match).length === 0) {
    throw new FunctionProblem(
      400,
      operation === 'update' ? 'To update rows, say which ones' : 'To delete rows, say which ones',
    )
  }
  const id = request.headers.get('x-request-id')
  const isRepeatable = operation === 'select' || !id
  const { status, body } = await (isRepeatable
    ? run(wanted, call)
    : runOnce(`${userId} ${id}`, () => run(wanted, call)))
  return Response.json(body, { status })
})
