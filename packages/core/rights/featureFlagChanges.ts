import { forbidden } from '~/packages/core/errors/forbidden'
import { backendClient } from '~/packages/db/backendClient'

/** Switches features on or off for every workspace that has no setting of its own. Only operators may. */
export async function switchFlags(keys: string[], isEnabled: boolean): Promise<void> {
  const flags = backendClient.from('feature_flags').update({ is_enabled: isEnabled }).in('key', keys)
  const { data } = await flags.select('key').throwOnError()
  if (data.length < keys.length) throw forbidden()
}

/** Switches a feature for one workspace; with null it has again what all others have. */
export async function overrideFlag(key: string, workspaceId: string, isEnabled: boolean | null): Promise<void> {
  const override = { p_key: key, p_workspace_id: workspaceId, p_enabled: isEnabled ?? undefined }
  await backendClient.rpc('set_flag_override', override).throwOnError()
}
