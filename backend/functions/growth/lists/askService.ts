import type { Connection } from '~/backend/server/connections/connectionTo'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

/** Reads from a service where the workspace has its customers. With a body it is asked by POST. */
export async function askService<Answer>(
  { fetch }: Connection,
  title: string,
  url: string,
  body?: object,
): Promise<Answer> {
  const asked = body && {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(body),
  }
  const answer = await fetch(url, asked)
  if (answer.ok) return answer.json()
  await answer.body?.cancel()
  if (answer.status === 401) throw new FunctionProblem(409, `${title} no longer accepts the key. Connect it again.`)
  if (answer.status === 403) {
    throw new FunctionProblem(
      409,
      `The key may not read this at ${title}. Give it access there, or connect another one.`,
    )
  }
  throw new FunctionProblem(502, `${title} could not answer. Try again in a few minutes.`)
}
