import { Scale } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { useLedgerAmounts } from '~/modules/finance/services/useLedgerAmounts'
import { useTrialBalance } from '~/modules/finance/services/useTrialBalance'
import { EmptyState } from '~/shared/ui/EmptyState'
import { trialBalanceTable } from '~/packages/core/reports/trialBalanceTable'
import { SheetTable } from './SheetTable'
import { StatementPage } from './StatementPage'
import { useStatement } from './useStatement'

/** Every account at the end of a day. Debit equals credit, or the books are wrong. */
export function TrialBalanceScreen() {
  const { t } = useTranslation('finance')
  const statement = useStatement()
  const { day, hrefOf } = statement
  const query = useTrialBalance(day)
  const { currency } = useLedgerAmounts()
  const rows = query.data ?? []
  const sheet = trialBalanceTable({ t }, rows, currency, (account) =>
    hrefOf('general-ledger', { account, from: `${day.slice(0, 4)}-01-01`, to: day }),
  )
  const title = t('tabs.trialBalance', 'Trial Balance')
  return (
    <StatementPage
      type="trial_balance"
      title={title}
      statement={statement}
      span="day"
      sheets={rows.length > 0 ? [sheet] : undefined}
    >
      {(scroller) => (
        <LedgerView
          query={query}
          errorTitle={t('trialBalance.failed', 'The trial balance could not be loaded')}
          empty={
            <EmptyState
              icon={Scale}
              title={t('trialBalance.empty', 'Nothing was posted up to this day')}
              text={t('trialBalance.emptyText', 'Choose a later day or another entity')}
            />
          }
        >
          {() => <SheetTable label={title} sheet={sheet} scroller={scroller} />}
        </LedgerView>
      )}
    </StatementPage>
  )
}
