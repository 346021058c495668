/*
 * Bundles the commission settings of the current workspace with the two mutations that change
 * them. Saving stores new defaults, while applying carries a trigger over to unpaid commissions.
 * Each success shows a toast and then invalidates the queries it affects.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showToast } from '~/shared/ui/showToast'
import type { PayoutTrigger } from './commissions'
import { applyToUnpaid, commissionSettingsQuery, saveCommissionSettings, type CommissionRules } from './commissionsData'

/** The rules for commissions, and what changes them. */
export function useCommissionSettings() {
  const { t } = useTranslation('hr')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const { data: settings, isLoading } = useQuery(commissionSettingsQuery(workspaceId))
  const save = useMutation({
    mutationFn: (rules: CommissionRules) => saveCommissionSettings(workspaceId, rules),
    onSuccess: () => {
      showToast({ title: t('commissions.settingsSaved', 'Commission settings saved') })
      // Returning the promise keeps the mutation pending until the refetch is done.
      return queryClient.invalidateQueries({ queryKey: ['commission_settings', workspaceId] })
    },
  })
  const applyToExisting = useMutation({
    mutationFn: (trigger: PayoutTrigger) => applyToUnpaid(workspaceId, trigger),
    // The count from the database picks the wording: 1 gives the singular text, 3 gives "Updated 3
    // unpaid commissions".
    onSuccess: (count) => {
      showToast({
        title: t('commissions.updated', {
          defaultValue_one: 'Updated 1 unpaid commission',
          defaultValue_other: 'Updated {{count}} unpaid commissions',
          count,
        }),
      })
      return queryClient.invalidateQueries({ queryKey: ['invoice_commissions'] })
    },
  })
  return { settings, isLoading, save, applyToExisting }
}
