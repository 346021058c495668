import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { reasonOf } from '~/shared/notices/reasonOf'
import { showToast } from '~/shared/ui/showToast'
import type { CompanyChanges } from '~/modules/growth/companies/companiesData'
import { useCompanyChanges } from '~/modules/growth/companies/useCompanyChanges'

type Mode = 'all' | 'missing'

/** Reads what the own website of a company says, and takes over what the person accepts of it. */
export function useAccountEnhancer(companyId: string) {
  const { t } = useTranslation('crm')
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const queryClient = useQueryClient()
  const { update } = useCompanyChanges()
  const failed = t('accountEnhancer.errors.failed', 'Failed to enhance account')
  const enrich = useMutation({
    mutationFn: async (mode: Mode) => {
      if (!workspaceId) throw new Error(t('accountEnhancer.errors.noWorkspace', 'No workspace selected'))
      return callFunction('enrich-company', { companyId, workspaceId, userId, mode })
    },
    onError: (error) => showToast({ kind: 'error', title: reasonOf(error, failed) }),
    meta: { tellsFailure: true },
  })
  const apply = useMutation({
    mutationFn: async (changes: CompanyChanges) => {
      if (Object.keys(changes).length === 0) return
      await update(companyId, changes)
      await queryClient.invalidateQueries({ queryKey: ['companies'] })
    },
    meta: { failureTitle: t('accountEnhancer.notApplied', 'The company could not be changed') },
  })
  return {
    enrich: enrich.mutate,
    isEnriching: enrich.isPending,
    result: enrich.data,
    reset: enrich.reset,
    applyChanges: apply.mutateAsync,
    isApplying: apply.isPending,
  }
}
