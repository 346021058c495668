import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FinancePage } from '~/modules/finance/services/FinancePage'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useSalesPlace } from './place'

type Props = { actions?: ReactNode; children: ReactNode }

/** What is billed, and how: one page with a tab for each list. Whoever sells finds it among the customers. */
export function SalesPage({ actions, children }: Props) {
  const { t } = useTranslation('finance')
  const { isFinance, lists } = useSalesPlace()
  const { canAccess, isAppEnabled } = useModuleAccess()
  const sells = canAccess('sales', 'view') && isAppEnabled('crm')
  const keepsBooks = canAccess('finance', 'view') && isAppEnabled('finance')
  const ofBooks = [
    { value: '/ops/finance/recurring', label: t('sales.recurring', 'Recurring') },
    { value: '/ops/finance/credit-notes', label: t('sales.creditNotes', 'Credit notes') },
    { value: '/ops/finance/revenue', label: t('sales.revenue', 'Revenue') },
  ]
  return (
    <FinancePage
      title={isFinance && !sells ? t('nav:invoicesAndQuotes', 'Invoices and Quotes') : t('nav:invoices', 'Invoices')}
      hasSettings={isFinance}
      tabs={[
        { value: lists.invoice.href, label: t('nav:invoices', 'Invoices') },
        { value: lists.quote.href, label: t('nav:quotes', 'Quotes') },
        ...(keepsBooks ? ofBooks : []),
      ]}
      actions={actions}
      scrolls={false}
    >
      {children}
    </FinancePage>
  )
}
