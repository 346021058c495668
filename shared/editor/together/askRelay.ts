import { FunctionsHttpError } from '@supabase/supabase-js'
import { backendClient } from '~/packages/db/backendClient'

type Sender = { clientId: number; sessionId: string }
export type CollabRelayRequest =
  | { action: 'sync'; designId: string; stateVector?: string }
  | ({ action: 'update'; designId: string; log: string; update: string; whole?: string; version?: number } & Sender)

export type RelayAnswer = {
  /** False where the log has ended: the content was replaced by other means. */
  ok: boolean
  /** The stored version, and the log that goes on from it. */
  version?: number
  log?: string
  /** Whether that version holds all of the log. */
  isSaved?: boolean
  update?: string
}

/** Nothing where the relay cannot be reached, and "missing" for a project that is not stored yet. */
export async function askRelay(body: CollabRelayRequest): Promise<RelayAnswer | 'missing' | undefined> {
  const { data, error } = await backendClient.functions.invoke<RelayAnswer>('design-relay', { body, timeout: 10_000 })
  if (!error) return data ?? undefined
  if (error instanceof FunctionsHttpError && error.context?.status === 404) return 'missing'
  console.warn('[YjsSupabaseAdapter] Server relay error:', error)
  return undefined
}
