import * as v from 'valibot'
import type { Backend, Visit } from '~/backend/server/backend'
import { mailable } from '~/backend/server/mail/mailable'
import { readText } from '~/backend/server/readText'
import { AuthProblem } from './authProblem'

/** A request to the sign-in service. */
export type AuthCall = Visit & {
  backend: Backend
  /** The record that the path names. */
  id: string
}

/** What a handler gives back: a plain object becomes the JSON answer. */
export type AuthHandler = (call: AuthCall) => Promise<object>

export async function readBody<T extends v.GenericSchema>(request: Request, schema: T): Promise<v.InferOutput<T>> {
  const text = await readText(request, 100_000)
  if (text === undefined) throw new AuthProblem(413, 'validation_failed', 'The request is too large')
  const { success, output } = v.safeParse(v.pipe(v.string(), v.parseJson(), schema), text)
  if (!success) throw new AuthProblem(400, 'validation_failed', 'The request cannot be read')
  return output
}

export const email = v.pipe(v.string(), v.trim(), v.maxLength(254), v.toLowerCase(), mailable())

export const password = v.pipe(v.string(), v.maxLength(1000))

/** The hash of a secret that the application keeps, when it wants a code in place of tokens. */
export const challenge = {
  code_challenge: v.pipe(
    v.nullish(v.string()),
    v.transform((text) => text ?? undefined),
  ),
  code_challenge_method: v.nullish(v.pipe(v.string(), v.toLowerCase(), v.literal('s256'))),
}
