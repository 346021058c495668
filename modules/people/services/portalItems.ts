import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { text, type Text } from '~/packages/core/text'

/** What stands on My HR and can be hidden there for everybody. */
export const portalItems = {
  leave: text('staff:portal.leave', 'Leave'),
  details: text('staff:portal.details', 'Address and contacts'),
  contracts: text('staff:portal.contracts', 'Contracts'),
} satisfies Record<string, Text>
export type PortalItem = keyof typeof portalItems

/** Only what somebody has switched off is hidden. */
export function usePortalItems() {
  const { settings: visibility, save } = useWorkspaceSettings('hr_portal_visibility')
  return {
    isItemVisible: (item: PortalItem) => visibility[item] !== false,
    updateVisibility: save.mutate,
    saving: save.isPending,
  }
}
