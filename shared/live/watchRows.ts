import { backendClient } from '~/packages/db/backendClient'
import { isOwnChange, isWriting } from './ownChanges'

/** Lists are refreshed at most this often. */
const rest = 300

type Change = { table: string; new: object }

/** Tells in which tables of a workspace others have changed rows. Answers how to stop. */
export function watchRows(workspaceId: string, tables: string[], onChange: (tables: string[]) => void): () => void {
  const waiting: Change[] = []
  let timer: ReturnType<typeof setTimeout> | undefined

  function tell() {
    if (isWriting()) {
      timer = setTimeout(tell, rest)
      return
    }
    timer = undefined
    const changed = waiting.splice(0).filter((change) => !isOwnChange(change.new))
    if (changed.length > 0) onChange([...new Set(changed.map((change) => change.table))])
  }

  let channel = backendClient.channel(`workspace-hub-${workspaceId}`, { config: { private: true } })
  for (const table of tables) {
    const rows = { event: '*', schema: 'public', table, filter: `workspace_id=eq.${workspaceId}` } as const
    channel = channel.on('postgres_changes', rows, (change) => {
      waiting.push({ table, new: change.new })
      timer ??= setTimeout(tell, rest)
    })
  }
  let hasJoined = false
  channel.subscribe((status) => {
    // What happened while the connection was away is not told again.
    if (status === 'SUBSCRIBED' && hasJoined) onChange(tables)
    hasJoined ||= status === 'SUBSCRIBED'
  })
  return () => {
    clearTimeout(timer)
    void backendClient.removeChannel(channel)
  }
}
