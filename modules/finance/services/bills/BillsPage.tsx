import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FinancePage } from '~/modules/finance/services/FinancePage'

type Props = { actions?: ReactNode; scrolls?: boolean; children: ReactNode }

/** What is owed and to whom: one page with a tab for each list. */
export function BillsPage({ actions, scrolls = false, children }: Props) {
  const { t } = useTranslation('bills')
  return (
    <FinancePage
      title={t('nav:bills', 'Bills')}
      tabs={[
        { value: '/finance/bills', label: t('nav:bills', 'Bills') },
        { value: '/finance/payment-runs', label: t('tabs.runs', 'Payment runs') },
        { value: '/finance/suppliers', label: t('tabs.suppliers', 'Suppliers') },
        { value: '/finance/inbox', label: t('tabs.inbox', 'Inbox') },
        { value: '/finance/expenses', label: t('tabs.expenses', 'Expenses') },
      ]}
      actions={actions}
      scrolls={scrolls}
    >
      {children}
    </FinancePage>
  )
}
