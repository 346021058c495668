import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { FinancePage } from '~/modules/finance/services/FinancePage'
import { useSalesPlace } from './place'

type Props = { actions?: ReactNode; children: ReactNode }

/** What is billed, and how: one page with a tab for each list. Whoever sells finds the first two among the customers. */
export function SalesPage({ actions, children }: Props) {
  const { t } = useTranslation('finance')
  const { isFinance, lists } = useSalesPlace()
  return (
    <FinancePage
      title={isFinance ? t('nav:invoicesAndQuotes', 'Invoices and quotes') : t('nav:invoices', 'Invoices')}
      hasSettings={isFinance}
      tabs={[
        { value: lists.invoice.href, label: t('nav:invoices', 'Invoices') },
        { value: lists.quote.href, label: t('nav:quotes', 'Quotes') },
      ]}
      actions={actions}
      scrolls={false}
    >
      {children}
    </FinancePage>
  )
}
