import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AccountLabel } from '~/modules/finance/services/AccountLabel'
import { AccountPicker } from '~/modules/finance/services/AccountPicker'
import { ledgerQueries } from '~/modules/finance/services/postings'
import { reasonOf } from '~/shared/notices/reasonOf'
import { Dialog } from '~/shared/ui/Dialog'
import { writeCoins } from '~/packages/core/coins'
import { writeExactly } from '~/shared/ui/money'
import { showToast } from '~/shared/ui/showToast'
import { recodeLine, type EntryLine, type WholeEntry } from './journalData'

type Props = { entry: WholeEntry; canEdit: boolean }

/** The lines of an entry in two columns, with equal sums. */
export function EntryTable({ entry, canEdit }: Props) {
  const { t, i18n } = useTranslation('finance')
  const [moved, setMoved] = useState<EntryLine>()
  const { currency, lines } = entry
  const write = (amount: number) => writeCoins(amount, currency, i18n.language)
  const edge = 'px-4 md:px-6'
  return (
    <div className="overflow-x-auto">
      <table className="w-full text-sm">
        <thead>
          <tr className="h-9 border-y text-xs whitespace-nowrap text-muted-foreground [&>th]:font-medium">
            <th scope="col" className={`text-start ${edge}`}>
              {t('accountName', 'Account')}
            </th>
            <th scope="col" className="px-3 text-start max-md:hidden">
              {t('text', 'Text')}
            </th>
            <th scope="col" className="px-3 text-end md:w-36">
              {t('debitIn', 'Debit, {{currency}}', { currency })}
            </th>
            <th scope="col" className="pe-4 text-end md:w-36 md:pe-6">
              {t('creditIn', 'Credit, {{currency}}', { currency })}
            </th>
          </tr>
        </thead>
        <tbody>
          {lines.map((line) => (
            <tr key={line.id} className="h-8 border-b border-border/70 hover:bg-hover">
              <td className={edge}>
                {canEdit ? (
                  <button
                    type="button"
                    title={t('line.move', 'Move to another account')}
                    onClick={() => setMoved(line)}
                    className="touch-target relative rounded-xs text-start [--touch-height:2rem] hover:underline"
                  >
                    <AccountLabel account={line.account} />
                  </button>
                ) : (
                  <AccountLabel account={line.account} />
                )}
                <span className="block text-xs text-muted-foreground md:hidden">{line.description}</span>
              </td>
              <td className="px-3 text-muted-foreground max-md:hidden">
                {line.description}
                {line.original_amount !== null && line.original_currency && (
                  <span className="ms-2 text-xs text-subtle-foreground">
                    {writeExactly(line.original_amount, line.original_currency, i18n.language)}
                  </span>
                )}
              </td>
              <td className="tnum px-3 text-end">{line.debit_amount > 0 && write(line.debit_amount)}</td>
              <td className="tnum pe-4 text-end md:pe-6">{line.credit_amount > 0 && write(line.credit_amount)}</td>
            </tr>
          ))}
        </tbody>
        <tfoot>
          <tr className="h-9 border-t border-b-3 border-double border-foreground font-semibold">
            <th scope="row" className={`text-start ${edge}`}>
              {t('total', 'Total')}
            </th>
            <td className="max-md:hidden">{'\u00a0'}</td>
            <td className="tnum px-3 text-end">{write(entry.total_debit)}</td>
            <td className="tnum pe-4 text-end md:pe-6">{write(entry.total_credit)}</td>
          </tr>
        </tfoot>
      </table>
      {moved && <MoveLineDialog line={moved} onClose={() => setMoved(undefined)} />}
    </div>
  )
}

function MoveLineDialog({ line, onClose }: { line: EntryLine; onClose: () => void }) {
  const { t } = useTranslation('finance')
  const queryClient = useQueryClient()
  const [accountId, setAccountId] = useState<string | null>(line.account_id)
  const move = useMutation({
    mutationFn: (id: string) => recodeLine(line.id, id),
    meta: { tellsFailure: true },
    onSuccess: async () => {
      showToast({ title: t('i18n.accountUpdated', 'Account updated') })
      await Promise.all(ledgerQueries.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
      onClose()
    },
    onError: (error) => showToast({ kind: 'error', title: reasonOf(error, 'Failed to update account') }),
  })
  return (
    <Dialog
      size="sm"
      title={t('line.moveTitle', 'Move Line')}
      text={t('line.moveText', 'The amount stays the same. The audit trail keeps both accounts.')}
      action={{
        label: t('line.moveAction', 'Move line'),
        disabled: !accountId || accountId === line.account_id,
        loading: move.isPending,
        onClick: () => accountId && move.mutate(accountId),
      }}
      onClose={onClose}
    >
      <AccountPicker required label={t('accountName', 'Account')} value={accountId} onChange={setAccountId} />
    </Dialog>
  )
}
