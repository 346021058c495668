import * as v from 'valibot'
import type { Backend, Place } from '~/backend/server/backend'
import type { Caller, Sql } from '~/backend/server/database/database'
import { readText } from '~/backend/server/readText'
import { withoutZeros } from '~/backend/server/withoutZeros'

/** What an edge function is called with. */
export type FunctionCall = {
  request: Request
  /** The signed-in person by the access token; null for a visitor. Nothing else in a request says who calls. */
  userId: string | null
  caller: Caller
  /** The machine the request came from, for limits. */
  from: string
  /** Its city and country, where a proxy in front of the server tells them. */
  place?: Place
  /** The database under the row rules of whoever calls. */
  asCaller: <T>(work: (sql: Sql) => Promise<T>) => Promise<T>
  /**
   * The database without row rules: check the caller's right first. `patience` is for what may take longer than the caller's own
   * queries, and stands in `limits.databaseAtOnce`.
   */
  asService: <T>(work: (sql: Sql) => Promise<T>, patience?: number) => Promise<T>
  backend: Backend
}

/** A plain object becomes the JSON answer. */
export type EdgeFunction = (call: FunctionCall) => Promise<Response | object>

/**
 * The default export of a file in `backend/functions/`, which is called by the file's name. The page knows the type of its
 * answer.
 */
export const edgeFunction = <const Answer extends Response | object>(handle: (call: FunctionCall) => Promise<Answer>) =>
  handle

/** Thrown by an edge function, it answers `{ error }` with this status. */
export class FunctionProblem extends Error {
  readonly status: number
  /** What else the page has to know of it. */
  readonly details: object
  readonly isFunctionProblem = true

  constructor(status: number, message: string, details: object = {}) {
    super(message)
    this.status = status
    this.details = details
  }
}

/** Whether a function refused something. An older version of it has a class of its own for that. */
export const isFunctionProblem = (error: unknown): error is FunctionProblem =>
  error instanceof Error && 'isFunctionProblem' in error

/** The JSON body of a call, as the schema wants it. */
export async function readBody<T extends v.GenericSchema>(request: Request, schema: T): Promise<v.InferOutput<T>> {
  const text = await readText(request, 32 * 1024 * 1024)
  if (text === undefined) throw new FunctionProblem(413, 'The request is too large')
  const { success, output, issues } = v.safeParse(v.pipe(v.string(), v.parseJson(), schema), withoutZeros(text))
  if (success) return output
  const [issue] = issues
  // Where the schema has words of its own they are for whoever typed the value. All else only says what the page did wrong.
  const isForPeople = !issue.message.startsWith('Invalid ')
  if (!isForPeople)
    console.warn(`${new URL(request.url).pathname}: ${v.getDotPath(issue) ?? 'the body'}: ${issue.message}`)
  throw new FunctionProblem(400, isForPeople ? issue.message : 'That could not be done. Reload the page and try again')
}
