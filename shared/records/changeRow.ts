import type { SupabaseClient } from '@supabase/supabase-js'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { requireChanged } from './requireChanged'

type Tables = Database['public']['Tables']

/** The table is known only by its name here. */
const backend: SupabaseClient = backendClient

/** Changes the given columns of one row. Fails where the rules protect it, or where it is gone. */
export async function changeRow<Table extends keyof Tables>(
  table: Table,
  id: string,
  changes: Tables[Table]['Update'],
): Promise<void> {
  if (Object.keys(changes).length === 0) return
  requireChanged<unknown>((await backend.from(table).update(changes).eq('id', id).select('id').throwOnError()).data)
}

/** Deletes one row. Fails where the rules protect it, or where it is gone. */
export async function deleteRow(table: keyof Tables, id: string): Promise<void> {
  requireChanged<unknown>((await backend.from(table).delete().eq('id', id).select('id').throwOnError()).data)
}
