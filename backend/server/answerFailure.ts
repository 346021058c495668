import { isAway } from './database/database'
import { noAnswer } from './plainWords'
import { problemOf } from './rest/problem'

/** What somebody reads when a part of the backend failed. */
export function answerFailure(error: unknown, method: string, path: string): Response {
  // The database chose the status, for a session that has ended or somebody who has to wait.
  const problem = problemOf(error)
  if (problem?.code.startsWith('PT')) return problem.answer()
  console.error(`[backend] ${method} ${path}:`, error instanceof Error ? error.message : error)
  // In the manner of a gateway without a server: pages ask again, and keep changes until they get an answer.
  if (isAway(error)) return new Response('The server could not answer', { status: 503 })
  return Response.json({ message: noAnswer }, { status: 500 })
}
