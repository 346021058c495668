import { useQuery } from '@tanstack/react-query'
import { HandCoins } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Tabs } from '~/shared/ui/Tabs'
import { agedCsv, agedPapers, agedTable } from '~/packages/core/reports/agedTable'
import { SheetTable } from './SheetTable'
import { StatementPage } from './StatementPage'
import { openPapersQuery } from './statementsData'
import { useStatement } from './useStatement'
import { useWords } from './useWords'

/** Who owes for how long, and whom we owe. Each currency stands by itself. */
export function AgedScreen() {
  const { t } = useTranslation('reports')
  const words = useWords()
  const statement = useStatement()
  const { workspaceId, entityId, day, params, change } = statement
  const side = params.get('side') === 'payables' ? 'payables' : 'receivables'
  const isOwed = side === 'payables'
  const query = useQuery(openPapersQuery(workspaceId, side, day, entityId))
  const all = agedPapers(words, query.data ?? [], day)
  const address = isOwed ? '/finance/bills/' : '/ops/finance/invoices/'
  const sheets = all.map((aged) => agedTable(words, aged, side, (id) => `${address}${id}`))
  const title = isOwed ? t('agedPayables', 'Aged Payables') : t('agedReceivables', 'Aged Receivables')
  return (
    <StatementPage
      type={`aged_${side}`}
      title={title}
      statement={statement}
      span="day"
      sheets={query.data && sheets}
      csv={{
        name: `aged-${side}-${day}`,
        rows: () => agedCsv(words, all, side),
      }}
      choices={
        <Tabs
          variant="segmented"
          label={t('side', 'Whose money')}
          tabs={[
            { value: 'receivables', label: t('owedToUs', 'Owed to us') },
            { value: 'payables', label: t('weOwe', 'We owe') },
          ]}
          value={side}
          onChange={(next) => change({ side: next === 'payables' ? next : null })}
        />
      }
    >
      {(scroller) => (
        <LedgerView query={query} errorTitle={t('agedFailed', 'What is open could not be loaded')}>
          {() =>
            sheets.length === 0 ? (
              <EmptyState
                icon={HandCoins}
                title={
                  isOwed ? t('weOweNothing', 'We owe nobody anything') : t('nobodyOwes', 'Nobody owes us anything')
                }
              />
            ) : (
              sheets.map((sheet) => (
                <section key={sheet.currency} aria-label={sheet.currency} className="pb-8">
                  <SheetTable label={`${title}, ${sheet.currency}`} sheet={sheet} scroller={scroller} />
                </section>
              ))
            )
          }
        </LedgerView>
      )}
    </StatementPage>
  )
}
