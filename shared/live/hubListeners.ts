/** A changed row, as the database tells of it. A deleted one stands whole in `old`. */
export type HubChange = {
  table: string
  eventType: 'INSERT' | 'UPDATE' | 'DELETE'
  new: { [column: string]: unknown }
  old: { [column: string]: unknown }
}

type Listener = (change: HubChange) => void

const listeners = new Map<string, Set<Listener>>()

/** Hears of each changed row in the watched tables of a workspace, one's own changes included. Answers how to stop. */
export function onHubChange(workspaceId: string, listener: Listener): () => void {
  const ofWorkspace = listeners.get(workspaceId) ?? new Set()
  listeners.set(workspaceId, ofWorkspace.add(listener))
  return () => void ofWorkspace.delete(listener)
}

/** Told of the tables that may have changed before. */
type JoinListener = (changed: string[]) => void
const arrivals = new Map<string, Set<JoinListener>>()

/** Calls back each time the hub of a workspace begins to hear: what changed before that is not told. Answers how to stop. */
export function onHubJoin(workspaceId: string, listener: JoinListener): () => void {
  const ofWorkspace = arrivals.get(workspaceId) ?? new Set()
  arrivals.set(workspaceId, ofWorkspace.add(listener))
  return () => void ofWorkspace.delete(listener)
}

export function tellOfJoin(workspaceId: string, changed: string[]): void {
  for (const listener of arrivals.get(workspaceId) ?? []) listener(changed)
}

/** Passes a change on to whoever asked, and as the window event `<table>-changed` to whoever does not know the hub. */
export function tellOfChange(workspaceId: string, change: HubChange): void {
  for (const listener of listeners.get(workspaceId) ?? []) {
    try {
      listener(change)
    } catch (error) {
      console.error('[RealtimeHub] Listener error:', error)
    }
  }
  const { table, ...detail } = change
  window.dispatchEvent(new CustomEvent(`${table}-changed`, { detail }))
}
