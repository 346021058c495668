import * as v from 'valibot'
import type { Backend, Visit } from '~/backend/server/backend'
import { AuthProblem } from './authProblem'

/** A request to the sign-in service. */
export type AuthCall = Visit & { backend: Backend }

/** What a handler gives back: a plain object becomes the JSON answer. */
export type AuthHandler = (call: AuthCall) => Promise<object>

export async function readBody<T extends v.GenericSchema>(request: Request, schema: T): Promise<v.InferOutput<T>> {
  const body: unknown = await request.json().catch(() => undefined)
  const { success, output } = v.safeParse(schema, body)
  if (!success) throw new AuthProblem(400, 'validation_failed', 'The request cannot be read')
  return output
}

export const email = v.pipe(v.string(), v.trim(), v.toLowerCase(), v.email(), v.maxLength(254))
