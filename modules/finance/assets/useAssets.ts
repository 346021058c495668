import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ledgerQueries } from '~/modules/finance/services/postings'
import { tellRefusal } from '~/modules/finance/services/tellRefusal'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { normalizeBackendError } from '~/packages/db/backendError'
import { useCaller } from '~/shared/records/useCaller'
import { useRecordChanges } from '~/shared/records/useRecordChanges'
import { writeMonth } from '~/shared/ui/days'
import { writeExactly } from '~/shared/ui/money'
import { showToast } from '~/shared/ui/showToast'
import { disposeAsset, postMonthlyDepreciation, recordMaintenance, type Asset, type NewAsset } from './assetsData'

export const useAssetRights = () => ({ canEdit: useModuleAccess().canAccess('finance', 'contribute') })

const assetQueries = ['fixed_assets', 'asset_lifecycle', 'asset_maintenance']

/** Making, changing and deleting assets. */
export function useAssetChanges() {
  const { t } = useTranslation('equipment')
  return useRecordChanges<Asset, Omit<NewAsset, 'workspace_id'>>({
    kind: 'fixed_asset',
    table: 'fixed_assets',
    lists: assetQueries,
    nameOf: ({ asset_name }) => asset_name,
    words: {
      notCreated: t('notCreated', 'The asset could not be created'),
      deleted: (count) =>
        t('deleted', { defaultValue_one: 'Asset deleted', defaultValue_other: '{{count}} assets deleted', count }),
    },
  })
}

/** What happens to assets beyond their fields: service, depreciation and disposal. */
export function useAssetSteps() {
  const { t, i18n } = useTranslation('equipment')
  const queryClient = useQueryClient()
  const caller = useCaller()
  const refresh = (...more: string[]) =>
    Promise.all([...assetQueries, ...more].map((name) => queryClient.invalidateQueries({ queryKey: [name] })))

  const service = useMutation({
    mutationFn: recordMaintenance,
    onSuccess: () => {
      showToast({ title: t('service.recorded', 'Maintenance completed and cost recorded') })
      return refresh()
    },
    meta: { failureTitle: t('service.notRecorded', 'The maintenance could not be recorded') },
  })
  const nothingLeft = (period: string) =>
    t('depreciation.nothingLeft', 'Nothing is left to post for {{period}}', {
      period: writeMonth(period, i18n.language),
    })
  const postDepreciation = useMutation({
    mutationFn: (period: string) => postMonthlyDepreciation(caller().workspaceId, period),
    onSuccess: (posted) => {
      const sums = new Map<string, number>()
      for (const { currency, amount } of posted) sums.set(currency, (sums.get(currency) ?? 0) + amount)
      const count = posted.reduce((total, { asset_count }) => total + asset_count, 0)
      showToast({
        title: t('depreciation.posted', {
          defaultValue_one: 'Posted depreciation journal: {{amount}} across {{count}} asset.',
          defaultValue_other: 'Posted depreciation journal: {{amount}} across {{count}} assets.',
          amount: [...sums].map(([currency, sum]) => writeExactly(sum, currency, i18n.language)).join(' + '),
          count,
        }),
      })
      return refresh(...ledgerQueries)
    },
    onError: (error, period) => {
      const title = t('depreciation.failed', 'The depreciation could not be posted')
      if (!normalizeBackendError(error).hint?.startsWith('posted')) return tellRefusal(error, title)
      showToast({
        kind: 'error',
        title,
        text: nothingLeft(period),
      })
    },
    meta: { tellsFailure: true },
  })
  const dispose = useMutation({
    mutationFn: disposeAsset,
    onSuccess: () => {
      showToast({ title: t('disposed', 'Asset disposed successfully') })
      return refresh(...ledgerQueries)
    },
    meta: { failureTitle: t('notDisposed', 'The asset was not disposed. Nothing has changed.') },
  })
  return { service, postDepreciation, nothingLeft, dispose }
}
