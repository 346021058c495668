import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { callFunction, type FunctionAnswer, type FunctionName } from '~/packages/db/callFunction'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { noteProblem } from './diagnostics/problems'

type CoachFunction = Extract<FunctionName, `glinto-${string}`>
export type ShortName = CoachFunction extends `glinto-${infer Name}` ? Name : never

const passing = [429, 502, 503, 504]
const passingWords =
  /boot_error|function failed to start|failed to fetch|network|timeout|aborted|econnreset|the first attempt has not finished/i

/** Nobody is signed in: the page offers it. */
export class SessionMissing extends Error {
  readonly code = 'SESSION_MISSING'
}

/** With what status a function refused; none where it did not answer. */
export function statusOf(error: unknown): number | undefined {
  const cause = error instanceof Error && error.cause
  return cause instanceof Error && 'context' in cause && cause.context instanceof Response
    ? cause.context.status
    : undefined
}

/** Whether the same call may go well in a moment. */
export function isTransientEdgeError(error: unknown): boolean {
  if (isNetworkFailure(error)) return true
  if (!(error instanceof Error)) return false
  return passing.includes(statusOf(error) ?? 0) || passingWords.test(error.message)
}

const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

/**
 * Calls a function of the coach, and again where that may help. All attempts are one request: what the first one did is not
 * done twice.
 */
export async function invokeEdgeFunctionWithRetry<Name extends ShortName>(
  name: Name,
  body: object,
  retries = 3,
  baseDelay = 500,
): Promise<FunctionAnswer<`glinto-${Name}`>> {
  const request = { request_id: crypto.randomUUID(), ...body }
  for (let attempt = 0; ; attempt += 1) {
    try {
      return await callFunction(`glinto-${name}`, request)
    } catch (error) {
      if (attempt >= retries || !isTransientEdgeError(error)) {
        noteProblem(name, error)
        throw error
      }
      await wait(Math.min(5000, baseDelay * 2 ** attempt + Math.random() * 200))
    }
  }
}

/** The same for whatever only signed-in people may ask. */
export async function invokeGlintoFunction<Name extends ShortName>(name: Name, body: object) {
  if (!getOmnarSession()) throw new SessionMissing()
  return invokeEdgeFunctionWithRetry(name, body)
}
