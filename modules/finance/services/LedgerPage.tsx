import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceEntities } from '~/shared/companies/useWorkspaceEntities'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { accountsQuery } from './accountsQuery'
import { BeginBooks } from './BeginBooks'
import { FinancePage } from './FinancePage'

type Props = { actions?: ReactNode; scrolls?: boolean; children: ReactNode }

/** The pages of the ledger. Books that nobody has opened yet begin with their accounts. */
export function LedgerPage({ actions, scrolls, children }: Props) {
  const { t } = useTranslation('finance')
  const { data: accounts } = useQuery(accountsQuery(useWorkspaceId()))
  const { entities } = useWorkspaceEntities()
  const isNew = accounts?.length === 0
  return (
    <FinancePage
      title={t('nav:ledger', 'Ledger')}
      tabs={[
        { value: '/finance/ledger', label: t('tabs.journal', 'Journal') },
        { value: '/finance/ledger/accounts', label: t('tabs.accounts', 'Accounts') },
        { value: '/finance/ledger/opening-balances', label: t('tabs.opening', 'Opening balances') },
        ...(entities.length > 1
          ? [{ value: '/finance/ledger/intercompany', label: t('tabs.intercompany', 'Between entities') }]
          : []),
      ]}
      actions={!isNew && actions}
      scrolls={scrolls}
    >
      {isNew ? <BeginBooks /> : children}
    </FinancePage>
  )
}
