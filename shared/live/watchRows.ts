import { forgetFrame } from '~/packages/core/workspace/frameAnswer'
import { backendClient } from '~/packages/db/backendClient'
import { changedTables } from '~/packages/db/changedTables'
import { whenRealtime } from '~/packages/db/realtime'
import { tellOfChange, tellOfJoin, type HubChange } from './hubListeners'
import { isOwnChange, isWriting } from './ownChanges'

/** Lists are refreshed at most this often. */
const rest = 300
/** After so many changes at once more are likely to come, as in an import: lists would be read and drawn without a pause. */
const flood = 100
const restInFlood = 3000

/** Until when the page followed what it has left since. Whoever comes back to a workspace may see lists from then. */
const heardUntil = new Map<string, number>()

/** `filter` names the rows that matter: `workspace_id=eq.…`. Without it all matter that the person sees. */
export type WatchedTable<Name> = { table: Name; filter?: string }

/**
 * Listens to all tables of a workspace over one channel, and tells which ones hold rows that others have changed.
 * Answers how to stop.
 */
export function watchRows<Name extends string>(
  workspaceId: string,
  tables: WatchedTable<Name>[],
  onChange: (tables: Name[]) => void,
): () => void {
  const names = tables.map(({ table }) => table)
  const waiting: (HubChange & { table: Name })[] = []
  const missed: Name[] = []
  let timer: ReturnType<typeof setTimeout> | undefined
  let restsUntil = 0
  let isOver = false

  function tell() {
    if (isWriting()) {
      timer = setTimeout(tell, rest)
      return
    }
    timer = undefined
    if (waiting.length > flood) restsUntil = Date.now() + restInFlood
    const heard = waiting.splice(0).filter((change) => !isOwnChange(change.new))
    const changed = new Set([...missed.splice(0), ...heard.map((change) => change.table)])
    if (changed.size > 0) onChange([...changed])
  }
  const tellSoon = () => void (timer ??= setTimeout(tell, Math.max(rest, restsUntil - Date.now())))

  const followed = [workspaceId, ...names].join()
  let untoldSince = heardUntil.get(followed) ?? performance.now()
  /** What happened before the page listened, or while the connection was lost, was not told. */
  async function catchUp() {
    const began = untoldSince
    // Nobody knows when a connection will be lost.
    untoldSince = -Infinity
    const changed = await changedTables(workspaceId, names, began)
    if (isOver) return
    missed.push(...changed)
    if (changed.length > 0) {
      forgetFrame(workspaceId)
      tellSoon()
    }
    tellOfJoin(workspaceId, changed)
  }

  const end = whenRealtime(() => {
    let channel = backendClient.channel(`workspace-hub-${workspaceId}`, { config: { private: true } })
    for (const { table, filter } of tables) {
      const rows = { event: '*', schema: 'public', table, filter } as const
      channel = channel.on('postgres_changes', rows, ({ eventType, new: row, old }) => {
        const change = { table, eventType, new: row, old }
        forgetFrame(workspaceId)
        tellOfChange(workspaceId, change)
        waiting.push(change)
        tellSoon()
      })
    }
    channel.subscribe((status) => {
      // The server closes the channel when this sign-in was ended from elsewhere: then the page closes, too.
      if (status === 'CHANNEL_ERROR') void backendClient.auth.getUser()
      if (status === 'SUBSCRIBED') void catchUp()
    })
    return () => void backendClient.removeChannel(channel)
  })
  return () => {
    isOver = true
    heardUntil.set(followed, Math.max(untoldSince, 0) || performance.now())
    clearTimeout(timer)
    end()
  }
}
