import type { SupabaseClient } from '@supabase/supabase-js'
import { forbidden } from '~/packages/core/errors/forbidden'
import { errorMessageOf, raised, readEdgeFunctionError } from '~/packages/db/backendError'
import { judgeChange, type Refusal, refusalOf, type RowWrite } from './queuedWrite'

export type SendResult =
  | { outcome: 'sent' }
  | { outcome: 'refused'; refusal: Refusal; message: string; code?: string }
  /** The server did not answer, or not now. */
  | { outcome: 'later'; message: string; isUnreachable: boolean }

type Answer = { error: { message: string; code?: string } | null; status: number }

const sent: SendResult = { outcome: 'sent' }
const refused = (refusal: Refusal, message: string, code?: string): SendResult => ({
  outcome: 'refused',
  refusal,
  message,
  code,
})

function failed({ error, status }: Answer): SendResult {
  const message = error?.message ?? ''
  const refusal = refusalOf(status, error?.code)
  return refusal ? refused(refusal, message, error?.code) : { outcome: 'later', message, isUnreachable: status === 0 }
}

/** Sends one write. Sent twice it changes nothing, so a lost answer may be asked for again. */
export async function sendWrite(client: SupabaseClient, write: RowWrite): Promise<SendResult> {
  if (write.kind === 'call') {
    const answer = await client.rpc(write.resource, write.values)
    return answer.error ? failed(answer) : sent
  }
  if (write.kind === 'function') {
    const { error } = await client.functions.invoke(write.resource, { body: write.values })
    if (!error) return sent
    const { body, status } = await readEdgeFunctionError(error)
    return failed({
      error: { message: errorMessageOf(body, errorMessageOf(error)), code: raised },
      status: status ?? 0,
    })
  }
  const table = client.from(write.resource)
  if (write.kind === 'insert') {
    const answer = await table.upsert(write.row, { ignoreDuplicates: true })
    return answer.error ? failed(answer) : sent
  }
  const { key, values, replaced } = write
  const columns = [...Object.keys(values), 'updated_at'].join()
  const read = await table.select(columns).eq(key.column, key.value).maybeSingle<Record<string, unknown>>()
  if (read.error) return failed(read)
  if (!read.data) return refused('gone', 'The record is gone')
  const verdict = judgeChange(read.data, values, replaced)
  if (verdict === 'arrived') return sent
  if (verdict === 'changed') return refused('changed', 'Somebody has changed it meanwhile')
  const answer = await client
    .from(write.resource)
    .update(values)
    .eq(key.column, key.value)
    .eq('updated_at', read.data.updated_at)
    .select(key.column)
  if (answer.error) return failed(answer)
  // Row rules skip what they protect without a word.
  return answer.data.length > 0 ? sent : refused('forbidden', forbidden().message)
}
