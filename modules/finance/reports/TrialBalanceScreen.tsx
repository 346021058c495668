import { Scale } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { useSearchParams } from 'react-router'
import { AccountLabel } from '~/modules/finance/services/AccountLabel'
import { useLedgerAmounts } from '~/modules/finance/services/useLedgerAmounts'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { useTrialBalance } from '~/modules/finance/services/useTrialBalance'
import { DatePicker } from '~/shared/ui/DatePicker'
import { EmptyState } from '~/shared/ui/EmptyState'
import { useToday } from '~/shared/ui/useToday'
import { ReportPage } from './ReportPage'
import { ReportTable } from './ReportTable'

/** Every account at the end of a day. Debit equals credit, or the books are wrong. */
export function TrialBalanceScreen() {
  const { t } = useTranslation('finance')
  const today = useToday()
  const [params, setParams] = useSearchParams()
  const day = params.get('day') ?? today
  const query = useTrialBalance(day)
  const { currency, write } = useLedgerAmounts()
  return (
    <ReportPage>
      <div className="w-48 px-4 py-3 md:ps-6">
        <DatePicker
          label={t('asOf', 'As of')}
          hideLabel
          required
          size="sm"
          value={day}
          onChange={(next) => setParams(next && next !== today ? { day: next } : {}, { replace: true })}
        />
      </div>
      <LedgerView
        query={query}
        errorTitle={t('trialBalance.failed', 'The trial balance could not be loaded')}
        empty={
          <EmptyState
            icon={Scale}
            title={t('trialBalance.empty', 'Nothing is posted by this day')}
            text={t('trialBalance.emptyText', 'Choose a later day or another company')}
          />
        }
      >
        {(rows) => (
          <ReportTable
            columns={[
              { label: t('accountName', 'Account') },
              { label: t('debitIn', 'Debit, {{currency}}', { currency }), isEnd: true },
              { label: t('creditIn', 'Credit, {{currency}}', { currency }), isEnd: true },
            ]}
            rows={rows.map(({ account_id, code, name, debit, credit }) => ({
              id: account_id,
              cells: [
                <AccountLabel key="account" account={{ code, name }} />,
                debit > 0 && write(debit),
                credit > 0 && write(credit),
              ],
            }))}
            total={[
              t('total', 'Total'),
              write(rows.reduce((sum, { debit }) => sum + debit, 0)),
              write(rows.reduce((sum, { credit }) => sum + credit, 0)),
            ]}
          />
        )}
      </LedgerView>
    </ReportPage>
  )
}
