import { knowsGlimmora, readOldWorkspaces } from '~/backend/server/connections/glimmora'
import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { confirmedAddress, movesOf } from './oldWork/moves'

/** The workspaces that the caller has at Glimmora, and how far each has come over. */
export default edgeFunction(async (call) => {
  const email = await confirmedAddress(call)
  const moves = await call.asService((sql) => movesOf(sql, call.userId!))
  const isAsked = email !== undefined && knowsGlimmora()
  const there = isAsked ? await readOldWorkspaces(email) : []
  const found = there.map(({ id, name, plan, folders, files }) => {
    const move = moves.find(({ legacy_workspace_id }) => legacy_workspace_id === id)
    return {
      legacyWorkspaceId: id,
      name,
      migrationStatus: move?.status ?? 'none',
      migrationId: move && move.status !== 'none' ? move.id : null,
      plan: plan ?? null,
      folders,
      files,
    }
  })
  const known = new Set(there.map(({ id }) => id))
  // What is gone over there can no longer be brought, unless it is on its way or has arrived. One that failed stays for support.
  const others = moves.filter(
    ({ legacy_workspace_id, status }) =>
      !known.has(legacy_workspace_id ?? '') && !(isAsked && ['none', 'cancelled'].includes(status)),
  )
  const stored = others.map(({ id, legacy_workspace_id, name, status }) => ({
    legacyWorkspaceId: legacy_workspace_id ?? id,
    name: name ?? '',
    migrationStatus: status,
    migrationId: status === 'none' ? null : id,
    plan: null,
    folders: null,
    files: null,
  }))
  return { workspaces: [...found, ...stored].sort((a, b) => a.name.localeCompare(b.name)) }
})
