import { useMutation, useQueryClient } from '@tanstack/react-query'
import { text, type Text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { backendClient } from '~/packages/db/backendClient'

/** What stands on My HR and can be hidden there for everybody. */
export const portalItems = {
  roster: text('staff:portal.roster', 'Roster'),
  leave: text('staff:portal.leave', 'Leave'),
  payslips: text('staff:portal.payslips', 'Payslips'),
  details: text('staff:portal.details', 'Address and contacts'),
  contracts: text('staff:portal.contracts', 'Contracts'),
  certificates: text('staff:portal.certificates', 'Certificates'),
  shares: text('staff:portal.shares', 'Shares'),
  safety: text('staff:portal.safety', 'Safety'),
} satisfies Record<string, Text>
export type PortalItem = keyof typeof portalItems

/** Only what somebody has switched off is hidden. */
export function usePortalItems() {
  const { settings } = useWorkspaceSettings('hr_portal_visibility')
  const queryClient = useQueryClient()
  const p_workspace_id = useWorkspaceId()
  const save = useMutation({
    mutationFn: async (p_visibility: Partial<Record<PortalItem, boolean>>) => {
      await backendClient.rpc('show_portal_items', { p_workspace_id, p_visibility }).throwOnError()
    },
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['workspaces'] }),
    meta: { failureTitle: translations.t('staff:portal.notSaved', 'Failed to save settings') },
  })
  const visibility = { ...settings, ...(save.isPending && save.variables) }
  return {
    isItemVisible: (item: PortalItem) => visibility[item] !== false,
    updateVisibility: save.mutate,
    saving: save.isPending,
  }
}
