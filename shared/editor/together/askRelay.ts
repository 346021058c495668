import { FunctionsHttpError } from '@supabase/supabase-js'
import { backendClient } from '~/packages/db/backendClient'
import { errorMessageOf, readEdgeFunctionError } from '~/packages/db/backendError'
import type { Refusal } from '~/shared/editor/saving/tellRefusal'

type Sender = { clientId: number; sessionId: string }
export type CollabRelayRequest =
  | { action: 'sync'; designId: string; stateVector?: string; form?: string }
  | { action: 'look'; designId: string }
  | ({
      action: 'update'
      designId: string
      log: string
      update: string
      whole?: string
      version?: number
      form?: string
    } & Sender)

export type RelayAnswer = {
  /** False where the log has ended: the content was replaced by other means. */
  ok: boolean
  /** The stored version, and the log that goes on from it. */
  version?: number
  log?: string
  /** Whether that version holds all of the log. */
  isSaved?: boolean
  update?: string
} & Refusal

const refusedBy = (body: unknown): RelayAnswer => ({
  ok: false,
  refusal: errorMessageOf(body),
  ...(typeof body === 'object' &&
    body !== null &&
    'withheld' in body && { withheld: body.withheld as Refusal['withheld'] }),
})

/**
 * Nothing where the relay cannot be reached, "missing" for a project that is not stored yet or that the person may not open,
 * and "refused" where they may only look at it.
 */
export async function askRelay(body: CollabRelayRequest): Promise<RelayAnswer | 'missing' | 'refused' | undefined> {
  const { data, error } = await backendClient.functions.invoke<RelayAnswer>('design-relay', { body, timeout: 10_000 })
  if (!error) return data ?? undefined
  const status = error instanceof FunctionsHttpError ? error.context?.status : undefined
  if (status === 404) return 'missing'
  if (status === 403) return 'refused'
  if (status === 400 || status === 422) return refusedBy((await readEdgeFunctionError(error)).body)
  console.warn('[YjsSupabaseAdapter] Server relay error:', error)
  return undefined
}
