import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { FinancePage } from '~/modules/finance/services/FinancePage'

export function ReportPage({ children }: { children: ReactNode }) {
  const { t } = useTranslation('finance')
  return (
    <FinancePage
      title={t('nav:reports', 'Reports')}
      tabs={[
        { value: '/finance/reports/trial-balance', label: t('tabs.trialBalance', 'Trial balance') },
        { value: '/finance/reports/sales-tax', label: t('tabs.salesTax', 'Sales tax') },
      ]}
    >
      {children}
    </FinancePage>
  )
}
