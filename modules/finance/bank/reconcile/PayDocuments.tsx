import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { lineText } from '~/modules/finance/bank/lines/bankLines'
import { AccountPicker } from '~/modules/finance/services/AccountPicker'
import { Amount, ShortDay } from '~/modules/finance/services/cells'
import { sumOf } from '~/packages/core/sumOf'
import { useSettledText } from '~/shared/records/useSettledText'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { writeExactly } from '~/shared/ui/money'
import { MoneyField } from '~/shared/ui/MoneyField'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { openDocumentsQuery, type OpenDocument, type OpenLine } from './reconcileData'

type Props = {
  line: OpenLine
  onPay: (documents: [OpenDocument, ...OpenDocument[]], amounts: number[], restAccountId?: string) => void
  onClose: () => void
}
type Chosen = { document: OpenDocument; amount: number | null }

/** All that is owed or what is left for it. What a supplier credited leaves more for their bills. */
const usualPart = (due: number, left: number) => (due < 0 ? due : Math.max(Math.min(due, left), 0) || null)

/** Shares out a line of the bank: to several invoices or bills, or to a part of one. What is paid too much goes to an account. */
export function PayDocuments({ line, onPay, onClose }: Props) {
  const { t, i18n } = useTranslation('bank')
  const [search, setSearch] = useState('')
  const typing = useSettledText(search, setSearch)
  const found = useQuery(openDocumentsQuery(line.id, search))
  const [chosen, setChosen] = useState<Chosen[]>([])
  const [restAccountId, setRestAccountId] = useState<string | null>(null)
  const currency = line.currency ?? 'USD'
  const write = (amount: number) => writeExactly(amount, currency, i18n.language)
  const left = sumOf([Math.abs(line.amount), ...chosen.map(({ amount }) => -(amount ?? 0))])
  const hasRest =
    left > 0 && chosen.length > 0 && chosen.every(({ document, amount }) => amount === document.amount_due)
  const isTooMuch = ({ document, amount }: Chosen) => Math.abs(amount ?? 0) > Math.abs(document.amount_due)
  const isOver = chosen.some((one) => !one.amount || isTooMuch(one))
  const change = (document: OpenDocument, amount: number | null) =>
    setChosen((all) =>
      all.map((one) => (one.document.document_id === document.document_id ? { document, amount } : one)),
    )
  const choose = (document: OpenDocument, isChosen: boolean) =>
    setChosen((all) =>
      isChosen
        ? [...all, { document, amount: usualPart(document.amount_due, left) }]
        : all.filter((one) => one.document.document_id !== document.document_id),
    )
  // What is chosen stays in view, whatever is looked for next.
  const shown = (documents: OpenDocument[]) => [
    ...chosen.map(({ document }) => document),
    ...documents.filter(({ document_id }) => !chosen.some(({ document }) => document.document_id === document_id)),
  ]
  const submit = () => {
    const [first, ...others] = chosen.map(({ document }) => document)
    if (first)
      onPay(
        [first, ...others],
        chosen.map(({ amount }) => amount ?? 0),
        hasRest ? (restAccountId ?? undefined) : undefined,
      )
  }
  return (
    <Dialog
      title={line.amount > 0 ? t('pay.invoicesTitle', 'Pay Invoices') : t('pay.billsTitle', 'Pay Bills')}
      text={`${lineText(line)}, ${write(Math.abs(line.amount))}`}
      action={{
        label: t('pay.action', 'Pay and match'),
        disabled: chosen.length === 0 || isOver || (left !== 0 && !(hasRest && restAccountId)),
        onClick: submit,
      }}
      onClose={onClose}
    >
      <div className="grid gap-3">
        <SearchField label={t('pay.search', 'Search by number or name')} {...typing} />
        <QueryView
          query={found}
          errorTitle={t('pay.failed', 'What is open could not be loaded')}
          empty={
            <p className="py-6 text-center text-sm text-muted-foreground">
              {t('pay.none', 'Nothing is open in this currency')}
            </p>
          }
        >
          {(documents) => (
            <ul className="max-h-[45vh] divide-y overflow-y-auto rounded-md border text-sm">
              {shown(documents).map((document) => {
                const own = chosen.find((one) => one.document.document_id === document.document_id)
                const name = [document.number, document.party].filter(Boolean).join(comma())
                return (
                  <li key={document.document_id} className="flex min-h-12 items-center gap-3 px-3 py-1.5">
                    <Checkbox
                      hideLabel
                      label={name}
                      value={Boolean(own)}
                      onChange={(isChosen) => choose(document, isChosen)}
                    />
                    {/* The box has the same name, and is reached by the keyboard. */}
                    <button
                      type="button"
                      tabIndex={-1}
                      onClick={() => choose(document, !own)}
                      className="min-w-0 flex-1 text-start"
                    >
                      <span className="block truncate font-medium">{name}</span>
                      <span className="text-xs text-muted-foreground">
                        <ShortDay day={document.due_date} />
                      </span>
                    </button>
                    {own ? (
                      <span className="w-36">
                        <MoneyField
                          hideLabel
                          size="sm"
                          label={t('pay.amount', 'Amount for {{name}}', { name })}
                          currency={currency}
                          min={Math.min(document.amount_due, 0)}
                          max={document.amount_due < 0 ? 0 : undefined}
                          value={own.amount}
                          onChange={(amount) => change(document, amount)}
                          problem={
                            isTooMuch(own)
                              ? t('pay.most', 'At most {{amount}}', { amount: write(document.amount_due) })
                              : undefined
                          }
                        />
                      </span>
                    ) : (
                      <Amount value={document.amount_due} currency={currency} />
                    )}
                  </li>
                )
              })}
            </ul>
          )}
        </QueryView>
        <p aria-live="polite" className="text-sm text-muted-foreground">
          {left < 0
            ? t('pay.over', '{{amount}} more than the bank has moved', { amount: write(-left) })
            : t('pay.left', '{{amount}} left to share out', { amount: write(left) })}
        </p>
        {hasRest && (
          <AccountPicker
            label={t('pay.rest', 'If that was overpaid, where does it belong?')}
            placeholder={t('entry.chooseAccount', 'Choose an account')}
            value={restAccountId}
            onChange={setRestAccountId}
          />
        )}
      </div>
    </Dialog>
  )
}
