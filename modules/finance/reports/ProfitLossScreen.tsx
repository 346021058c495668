import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { ChartColumn } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { useLedgerAmounts } from '~/modules/finance/services/useLedgerAmounts'
import { EmptyState } from '~/shared/ui/EmptyState'
import { writeExactly } from '~/shared/ui/money'
import { comparedRange, comparisons } from './periods'
import { SheetTable } from './SheetTable'
import { StatementPage } from './StatementPage'
import { paidBasis } from '~/packages/core/reports/basis'
import { profitLossTable } from '~/packages/core/reports/profitLossTable'
import { profitAndLoss } from '~/packages/core/reports/statements'
import { movementsQuery } from './statementsData'
import { useStatement } from './useStatement'
import { useWords } from './useWords'

/** What was earned and spent, beside another span if somebody wants to. */
export function ProfitLossScreen() {
  const { t, i18n } = useTranslation('reports')
  const statement = useStatement()
  const words = useWords()
  const { workspaceId, range, entityId, comparison } = statement
  const { currency } = useLedgerAmounts()
  const other = comparison && comparedRange(range, comparison)
  const movements = useQuery({ ...movementsQuery(workspaceId, range, entityId), placeholderData: keepPreviousData })
  const compared = useQuery({
    ...movementsQuery(other ? workspaceId : '', other ?? range, entityId),
    enabled: other !== undefined && workspaceId !== '',
  })

  const now = movements.data && profitAndLoss(movements.data)
  const before = other && compared.data && profitAndLoss(compared.data)
  const isEmpty = now?.revenue.length === 0 && now.expenses.length === 0 && !before
  const hrefOf = (account: string) =>
    statement.hrefOf('general-ledger', { account, from: range.startDate, to: range.endDate })
  const sheet =
    now && !isEmpty ? profitLossTable(words, now, { currency, range, before, beforeRange: other, hrefOf }) : undefined
  const title = t('profitLoss', 'Profit & Loss')
  return (
    <StatementPage
      type="profit_loss"
      title={title}
      statement={statement}
      span="range"
      basis={t(paidBasis.key, paidBasis.english)}
      canCompare
      // While the other span is on its way there is nothing to print beside it.
      sheets={sheet && (!other || before) ? [sheet] : undefined}
    >
      {(scroller) => (
        <LedgerView query={movements} errorTitle={t('profitLossFailed', 'The profit and loss could not be worked out')}>
          {() =>
            sheet && now ? (
              <>
                <SheetTable label={title} sheet={sheet} scroller={scroller} />
                {now.directCosts !== 0 && (
                  <p className="px-4 pt-4 text-sm text-muted-foreground md:px-6">
                    {t('directCosts', 'Direct costs of {{amount}} are not part of this statement.', {
                      amount: writeExactly(now.directCosts, currency, i18n.language),
                    })}
                  </p>
                )}
                {comparison && compared.isError && (
                  <p role="alert" className="px-4 pt-4 text-sm text-red-text md:px-6">
                    {t('comparedFailed', '{{span}} could not be loaded', {
                      span: t(comparisons[comparison].key, comparisons[comparison].english),
                    })}
                  </p>
                )}
              </>
            ) : (
              <EmptyState
                icon={ChartColumn}
                title={t('nothingPosted', 'Nothing was earned or spent in this period')}
                text={t('chooseOther', 'Choose another period or entity')}
              />
            )
          }
        </LedgerView>
      )}
    </StatementPage>
  )
}
