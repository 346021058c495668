import type { RealtimePostgresChangesPayload } from '@supabase/supabase-js'
import { useEffect, useEffectEvent } from 'react'
import { backendClient } from '~/packages/db/backendClient'
import { whenRealtime } from '~/packages/db/realtime'

type Row = { [column: string]: unknown }
type Change = RealtimePostgresChangesPayload<Row>

type Options = {
  table: string
  schema?: string
  /** Such as `workspace_id=eq.…`; without one all rows that the person may see. */
  filter?: string
  event?: '*' | 'INSERT' | 'UPDATE' | 'DELETE'
  onEvent: (change: Change) => void
  enabled?: boolean
}

/**
 * Hears of changed rows in one table while a screen needs them. What lists of a workspace show belongs in `live` of the
 * feature, which costs no channel of its own.
 */
export function useRealtimeTable({ table, schema = 'public', filter, event = '*', onEvent, enabled = true }: Options) {
  const tell = useEffectEvent(onEvent)
  useEffect(() => {
    if (!enabled) return
    const name = [schema, table, filter ?? 'all', event, Math.random().toString(36).slice(2)].join(':')
    // The types know each kind of event by itself.
    const rows = { event: event as '*', schema, table, ...(filter && { filter }) }
    return whenRealtime(() => {
      const channel = backendClient
        .channel(name, { config: { private: true } })
        .on<Row>('postgres_changes', rows, (change) => tell(change))
        .subscribe()
      return () => void backendClient.removeChannel(channel)
    })
  }, [enabled, schema, table, filter, event])
}
