import { backendClient } from '~/packages/db/backendClient'
import { whenRealtime } from '~/packages/db/realtime'
import { tellOfChange, tellOfJoin, type HubChange } from './hubListeners'
import { isOwnChange, isWriting } from './ownChanges'

/** Lists are refreshed at most this often. */
const rest = 300
/** After so many changes at once more are likely to come, as in an import: lists would be read and drawn without a pause. */
const flood = 100
const restInFlood = 3000
/** Lists that were read so long before the channel was joined may have missed a change. */
const lateJoin = 3000

/** `filter` names the rows that matter: `workspace_id=eq.…`. */
export type WatchedTable<Name> = { table: Name; filter: string }

/**
 * Listens to all tables of a workspace over one channel, and tells which ones hold rows that others have changed.
 * Answers how to stop.
 */
export function watchRows<Name extends string>(
  workspaceId: string,
  tables: WatchedTable<Name>[],
  onChange: (tables: Name[]) => void,
): () => void {
  const waiting: (HubChange & { table: Name })[] = []
  let timer: ReturnType<typeof setTimeout> | undefined
  let restsUntil = 0

  function tell() {
    if (isWriting()) {
      timer = setTimeout(tell, rest)
      return
    }
    timer = undefined
    if (waiting.length > flood) restsUntil = Date.now() + restInFlood
    const changed = waiting.splice(0).filter((change) => !isOwnChange(change.new))
    if (changed.length > 0) onChange([...new Set(changed.map((change) => change.table))])
  }

  const began = Date.now()
  const end = whenRealtime(() => {
    let channel = backendClient.channel(`workspace-hub-${workspaceId}`, { config: { private: true } })
    for (const { table, filter } of tables) {
      const rows = { event: '*', schema: 'public', table, filter } as const
      channel = channel.on('postgres_changes', rows, ({ eventType, new: row, old }) => {
        const change = { table, eventType, new: row, old }
        tellOfChange(workspaceId, change)
        waiting.push(change)
        timer ??= setTimeout(tell, Math.max(rest, restsUntil - Date.now()))
      })
    }
    let hasJoined = false
    channel.subscribe((status) => {
      // The server closes the channel when this sign-in was ended from elsewhere: then the page closes, too.
      if (status === 'CHANNEL_ERROR') void backendClient.auth.getUser()
      // What happened while the connection was away is not told again.
      const isLate = hasJoined || Date.now() - began > lateJoin
      if (status === 'SUBSCRIBED' && isLate) onChange(tables.map(({ table }) => table))
      hasJoined ||= status === 'SUBSCRIBED'
      if (status === 'SUBSCRIBED') tellOfJoin(workspaceId)
    })
    return () => void backendClient.removeChannel(channel)
  })
  return () => {
    clearTimeout(timer)
    end()
  }
}
