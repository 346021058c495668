type BlockedReason = 'feature' | 'workspace' | 'permission' | null

type Gate = { featureEnabled: boolean; allowedForWorkspace: boolean; hasPermission: boolean }

/** Whether somebody may connect an account from elsewhere, and the first reason why not. */
export function accountGate(gate: Gate): Gate & { canConnect: boolean; blockedReason: BlockedReason } {
  const blockedReason = !gate.featureEnabled
    ? 'feature'
    : !gate.allowedForWorkspace
      ? 'workspace'
      : gate.hasPermission
        ? null
        : 'permission'
  return { ...gate, canConnect: blockedReason === null, blockedReason }
}
