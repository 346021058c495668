import { useTranslation } from '~/packages/core/languages/useTranslation'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { writeQuoted } from '~/packages/core/files/csvText'
import { showToast } from '~/shared/ui/showToast'
import type { ListedAd } from './adsData'

type Row = Pick<ListedAd, 'name' | 'platform' | 'network_account_id' | 'status' | 'budget_amount' | 'budget_type'>

/** The file of campaigns: the chosen ones, or all that are shown. */
export function exportAdCampaignsCsv(headers: string[], shown: Row[], chosen: Row[]): string {
  const rows = (chosen.length > 0 ? chosen : shown).map((ad) => [
    ad.name,
    ad.platform,
    ad.network_account_id ?? '',
    ad.status,
    String(ad.budget_amount),
    ad.budget_type,
  ])
  return rows.length > 0 ? `${headers.join(',')}\n${writeQuoted(rows)}` : headers.join(',')
}

export function useAdCsv() {
  const { t } = useTranslation('ads')
  return async (shown: Row[], chosen: Row[]) => {
    const headers = [
      t('labels.name', 'Name'),
      t('i18n.platform', 'Platform'),
      t('i18n.account', 'Account'),
      t('labels.status', 'Status'),
      t('campaignActions.csvBudgetAmount', 'Budget Amount'),
      t('i18n.budgetType', 'Budget Type'),
    ]
    const file = new Blob(['\uFEFF', exportAdCampaignsCsv(headers, shown, chosen)], { type: 'text/csv' })
    await saveBlobToDevice(file, `campaigns-export-${new Date().toISOString().slice(0, 10)}.csv`)
    showToast({ title: t('i18n.csvExported', 'CSV exported') })
  }
}
