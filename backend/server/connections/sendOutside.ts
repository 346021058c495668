import { setTimeout } from 'node:timers/promises'
import * as v from 'valibot'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import type { Ask, OutsideService } from './outsideService'
import { ConnectionProblem } from './ConnectionProblem'

/** With the setting `OUTSIDE_ADDRESS` all services are looked for there, each below the name of its host. */
export function outsideAddress(url: string): string {
  const stand = process.env.OUTSIDE_ADDRESS
  return stand ? url.replace(/^https:\//, stand) : url
}

/** How long the service asks us to wait, in milliseconds. */
function pauseOf({ headers }: Response, tries: number): number {
  const wanted = headers.get('retry-after') ?? ''
  const seconds = /^\d+$/.test(wanted) ? Number(wanted) : (Date.parse(wanted) - Date.now()) / 1000
  return Number.isNaN(seconds) ? 1000 * 2 ** tries : Math.max(seconds * 1000, 100)
}

export const longestRequest = 30_000

/**
 * Sends a request to a service and waits where it says "too many". It ends after 30 seconds, with all its tries. Where it
 * leads on, the answer says so: nobody follows with a token.
 */
export async function sendOutside(
  { title }: Pick<OutsideService, 'title'>,
  { url, ...ask }: Ask | (RequestInit & { url: string }),
  ends = Date.now() + longestRequest,
): Promise<Response> {
  for (let tries = 0; ; tries++) {
    const signal = AbortSignal.timeout(Math.max(ends - Date.now(), 1))
    const answer = await fetch(outsideAddress(url), { ...ask, redirect: 'manual', signal }).catch(() => undefined)
    if (!answer) throw new ConnectionProblem('unreachable', title)
    if (answer.status !== 429) return answer
    await answer.body?.cancel()
    const pause = pauseOf(answer, tries)
    if (Date.now() + pause >= ends) throw new ConnectionProblem('busy', title)
    await setTimeout(pause)
  }
}

/** What a service answered, in the form that was agreed. Half of it, or a page of its gateway, is refused in words for people. */
export async function readAgreed<T extends v.GenericSchema>(schema: T, answer: Response): Promise<v.InferOutput<T>> {
  const { success, output } = v.safeParse(schema, await answer.json().catch(() => undefined))
  if (success) return output
  throw new FunctionProblem(502, 'The service did not answer properly')
}

/** The fields of a JSON answer; none where it is something else. */
export async function readFields(answer: Response): Promise<Record<string, unknown>> {
  const fields: unknown = await answer.json().catch(() => undefined)
  return fields !== null && typeof fields === 'object' ? { ...fields } : {}
}

/** The same of a service that puts its answers into a field of their own. */
export async function readAnswer({ answersIn }: Pick<OutsideService, 'answersIn'>, answer: Response) {
  const fields = await readFields(answer)
  const inner = answersIn ? fields[answersIn] : undefined
  return inner !== null && typeof inner === 'object' ? { ...fields, ...inner } : fields
}
