import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { jsonObject } from '~/packages/db/jsonObject'

/** Tasks that a member or their custom role was given beside the levels. */
export type Capability = 'template_manager'

export function useCapabilityCheck() {
  const { currentMembership, loading } = useCurrentWorkspace()
  const given = [currentMembership?.module_permissions, currentMembership?.custom_role?.permissions]
  const can = (capability: Capability) => given.some((levels) => jsonObject(levels ?? null)[capability] === true)
  return { can, loading }
}
