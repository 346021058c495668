export type FeatureFlag = {
  key: string
  is_enabled: boolean | null
  tenant_visible: boolean | null
  enabled_for_workspaces: string[] | null
  disabled_for_workspaces: string[] | null
  rollout_percentage: number | null
}

/** Ask AI, and help with writing on all pages. */
export const aiFlag = 'ai.answers'

const isListed = (list: string[] | null, workspaceId: string) =>
  workspaceId !== '' && (list ?? []).includes(workspaceId)

/** A number from 0 to 99 that stays the same for a workspace and a flag. */
export function rolloutBucket(workspaceId: string, key: string): number {
  let hash = 2166136261
  for (const sign of `${workspaceId}:${key}`) hash = Math.imul(hash ^ sign.charCodeAt(0), 16777619)
  return (hash >>> 0) % 100
}

/** Whether a workspace has a feature. One without a flag is for everyone. */
export function isFeatureOn(flag: FeatureFlag | undefined, workspaceId: string): boolean {
  if (!flag) return true
  if (flag.tenant_visible === false) return false
  if (isListed(flag.enabled_for_workspaces, workspaceId)) return true
  if (isListed(flag.disabled_for_workspaces, workspaceId) || !flag.is_enabled) return false
  if (flag.rollout_percentage === null) return true
  return workspaceId !== '' && rolloutBucket(workspaceId, flag.key) < flag.rollout_percentage
}

/** The shorter rule for a single switch: the lists of workspaces in the given order, else the flag itself. */
export function isSwitchOn(flag: FeatureFlag | undefined, workspaceId: string, first: 'on' | 'off' = 'on'): boolean {
  if (!flag) return true
  const isOn = isListed(flag.enabled_for_workspaces, workspaceId)
  const isOff = isListed(flag.disabled_for_workspaces, workspaceId)
  if (isOn || isOff) return first === 'on' ? isOn : !isOff
  return flag.is_enabled !== false
}
