import { useMutation, useQuery } from '@tanstack/react-query'
import { Undo2 } from 'lucide-react'
import { Suspense } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BankAmount } from '~/modules/finance/bank/BankAmount'
import { unmatchTransaction } from '~/modules/finance/bank/reconcile/reconcileData'
import { useBankRights } from '~/modules/finance/bank/useBankRights'
import { useRefreshBank } from '~/modules/finance/bank/useRefreshBank'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { Button } from '~/shared/ui/Button'
import { writeDay } from '~/shared/ui/days'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { Skeleton } from '~/shared/ui/Skeleton'
import { lineText } from './bankLines'
import { LineCategory, LineState } from './LineCells'
import { lineQuery } from './linesData'

const TransactionLedgerDetail = lazyPart(() =>
  import('~/modules/finance/ledger/TransactionLedgerDetail').then((file) => file.TransactionLedgerDetail),
)

/** A line of the bank, with its entry in the books and its files. */
export function LineSheet({ lineId, onClose }: { lineId: string; onClose: () => void }) {
  const { t, i18n } = useTranslation('bank')
  const refresh = useRefreshBank()
  const { canEdit } = useBankRights()
  const line = useQuery(lineQuery(lineId))
  const undo = useMutation({
    mutationFn: unmatchTransaction,
    meta: { failureTitle: t('match.notUndone', 'The match could not be undone') },
    onSuccess: () => refresh('journal-entry-detail'),
  })
  return (
    <Sheet title={t('line.one', 'Bank line')} onClose={onClose}>
      <QueryView
        query={line}
        skeleton={
          <div className="p-5">
            <Skeleton rows={6} />
          </div>
        }
        errorTitle={t('line.failed', 'This line could not be loaded')}
      >
        {(found) =>
          found ? (
            <div className="grid gap-5 p-5">
              <div>
                <p className="heading text-2xl">
                  <BankAmount value={found.amount} currency={found.currency} />{' '}
                  <span className="text-base text-muted-foreground">{found.currency}</span>
                </p>
                <p className="mt-1 font-medium wrap-anywhere">{lineText(found)}</p>
                <p className="mt-2 flex flex-wrap items-center gap-3 text-sm text-muted-foreground">
                  {writeDay(found.transaction_date, i18n.language)}
                  <LineState line={found} />
                  <LineCategory line={found} />
                </p>
              </div>
              <Suspense fallback={<Skeleton rows={4} />}>
                <TransactionLedgerDetail transaction={found} canEdit={canEdit} />
              </Suspense>
              {canEdit && found.match[0] && (
                <div>
                  <Button
                    icon={Undo2}
                    loading={undo.isPending}
                    onClick={() => found.match[0] && undo.mutate(found.match[0].id)}
                  >
                    {t('match.undo', 'Undo match')}
                  </Button>
                </div>
              )}
            </div>
          ) : (
            <p className="p-5 text-sm text-muted-foreground">{t('line.gone', 'This line no longer exists')}</p>
          )
        }
      </QueryView>
    </Sheet>
  )
}
