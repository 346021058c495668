import { useEffect, useEffectEvent } from 'react'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { onHubChange } from './hubListeners'

type Row = { [column: string]: unknown }

/** Kinds of records by the tables that hold them. */
const tables: Record<string, string | undefined> = {
  documents: 'rag_indexed_documents',
  folders: 'document_folders',
}

type Callbacks = { onInsert?: (row: Row) => void; onUpdate?: (row: Row) => void; onDelete?: (row: Row) => void }

/**
 * Hands each changed row of a collection to a screen; its lists are refreshed by `live` of the feature. Of a deleted row the
 * window hears, too: as `<collection>-deleted`, with its id.
 */
export function useCollectionSync(collection: string, callbacks: Callbacks = {}): void {
  const workspaceId = useWorkspaceId()
  const tell = useEffectEvent((type: 'INSERT' | 'UPDATE' | 'DELETE', row: Row) => {
    if (type === 'INSERT') return callbacks.onInsert?.(row)
    if (type === 'UPDATE') return callbacks.onUpdate?.(row)
    window.dispatchEvent(new CustomEvent(`${collection}-deleted`, { detail: { [`${collection}Id`]: row.id } }))
    return callbacks.onDelete?.(row)
  })
  useEffect(() => {
    const table = tables[collection]
    if (!workspaceId || !table) return undefined
    return onHubChange(workspaceId, (change) => {
      if (change.table === table) tell(change.eventType, change.eventType === 'DELETE' ? change.old : change.new)
    })
  }, [workspaceId, collection])
}
