import { useQuery } from '@tanstack/react-query'
import { Check, Plus, Split, X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BankAmount } from '~/modules/finance/bank/BankAmount'
import { lineText } from '~/modules/finance/bank/lines/bankLines'
import { AccountPicker } from '~/modules/finance/services/AccountPicker'
import { accountsQuery } from '~/modules/finance/services/accountsQuery'
import { ShortDay } from '~/modules/finance/services/cells'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { MoneyField } from '~/shared/ui/MoneyField'
import { TextField } from '~/shared/ui/TextField'
import { useFocusInPlace } from '~/shared/ui/useFocusInPlace'
import { lineColumns } from './ReconcileRow'
import { enteredLines, leftToAssign, proposedAccount, type EntryPart } from './newEntry'
import { rulesQuery, type OpenLine } from './reconcileData'
import type { Matching } from './useMatching'

type Props = { line: OpenLine; matching: Matching; onPay: () => void; onClose: () => void }

const columns =
  'grid items-start gap-2 max-sm:grid-cols-[minmax(0,1fr)_auto] sm:grid-cols-[minmax(0,1.1fr)_minmax(0,1fr)_8rem_1.75rem] max-sm:*:nth-[-n+2]:col-span-2'

/** Writes the entry that a line of the bank is, split over as many accounts as it needs, and matches both. */
export function NewEntryForm(props: Props) {
  const workspaceId = useWorkspaceId()
  const { data: accounts } = useQuery(accountsQuery(workspaceId))
  const { data: rules } = useQuery(rulesQuery(workspaceId))
  if (!accounts || !rules) return null
  return <Form {...props} accountId={proposedAccount(props.line, accounts, rules)} />
}

function Form({ line, matching, onPay, onClose, accountId }: Props & { accountId: string | null }) {
  const { t } = useTranslation('bank')
  const place = useFocusInPlace<HTMLFormElement>()
  const currency = line.currency ?? 'USD'
  const text = lineText(line)
  const newPart = (part: Partial<EntryPart>): EntryPart => ({
    id: crypto.randomUUID(),
    account_id: null,
    description: text,
    amount: null,
    ...part,
  })
  const [entryId] = useState(() => crypto.randomUUID())
  const [parts, setParts] = useState(() => [newPart({ account_id: accountId, amount: line.amount })])
  const [isTried, setTried] = useState(false)
  const [isPosting, setPosting] = useState(false)
  const left = leftToAssign(line.amount, parts, currency)
  const change = (id: string, next: Partial<EntryPart>) =>
    setParts((all) => all.map((part) => (part.id === id ? { ...part, ...next } : part)))

  const post = async () => {
    setTried(true)
    const lines = enteredLines(parts, text)
    if (!lines || left !== 0 || isPosting) return
    setPosting(true)
    if (await matching.enter(line, entryId, text, lines)) onClose()
    setPosting(false)
  }
  return (
    // Escape is a shortcut for the button.
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions
    <form
      ref={place}
      noValidate
      aria-label={t('entry.newFor', 'New entry for {{name}}', { name: text })}
      onSubmit={(event) => {
        event.preventDefault()
        void post()
      }}
      onKeyDown={(event) => event.key === 'Escape' && !event.defaultPrevented && onClose()}
      className="px-4 pb-4 md:px-6"
    >
      <p className={`${lineColumns} min-h-10 px-0! text-sm font-medium max-md:flex`}>
        <span className="font-normal max-md:hidden">
          <ShortDay day={line.transaction_date} />
        </span>
        <span className="min-w-0 flex-1 truncate">{text}</span>
        <span className="text-end">
          <BankAmount value={line.amount} currency={currency} />
        </span>
        {parts.length > 1 && (
          <span className="flex items-center gap-2 max-md:hidden md:ps-6">
            <Split size={16} className="text-primary-text" aria-hidden />
            {t('entry.split', 'Split over {{count}} accounts', { count: parts.length })}
          </span>
        )}
      </p>
      <div className="rounded-lg border bg-card p-4 md:ms-27">
        <div aria-hidden className={`${columns} pb-1.5 text-xs font-medium text-muted-foreground max-sm:hidden`}>
          <span>{t('entry.account', 'Account')}</span>
          <span>{t('column.text', 'Text')}</span>
          <span className="text-end">{t('column.amount', 'Amount')}</span>
        </div>
        {parts.map((part) => (
          <div key={part.id} className={`${columns} pb-2`}>
            <AccountPicker
              hideLabel
              label={t('entry.account', 'Account')}
              placeholder={t('entry.chooseAccount', 'Choose an account')}
              value={part.account_id}
              onChange={(account_id) => change(part.id, { account_id })}
              problem={
                isTried && part.amount && !part.account_id ? t('entry.noAccount', 'Choose an account') : undefined
              }
            />
            <TextField
              hideLabel
              label={t('column.text', 'Text')}
              autoComplete="off"
              value={part.description}
              onChange={(description) => change(part.id, { description })}
            />
            <div className="[&_input]:text-end">
              <MoneyField
                hideLabel
                isBare
                label={t('column.amount', 'Amount')}
                currency={currency}
                value={part.amount}
                onChange={(amount) => change(part.id, { amount })}
              />
            </div>
            {parts.length > 1 && (
              <IconButton
                icon={X}
                label={t('entry.removeLine', 'Remove line')}
                onClick={() => setParts((all) => all.filter(({ id }) => id !== part.id))}
              />
            )}
          </div>
        ))}
        {!accountId && (
          <p className="flex flex-wrap items-center gap-x-2 pb-2 text-sm text-muted-foreground">
            {line.amount > 0
              ? t('entry.isInvoice', 'Did a customer pay invoices with this?')
              : t('entry.isBill', 'Did you pay bills with this?')}
            <Button size="sm" variant="ghost" onClick={onPay}>
              {line.amount > 0
                ? t('pay.invoices', 'Choose the invoices that it pays')
                : t('pay.bills', 'Choose the bills that it pays')}
            </Button>
          </p>
        )}
        <div className="flex flex-wrap items-center gap-2 pt-1">
          <Button
            size="sm"
            variant="ghost"
            icon={Plus}
            onClick={() => setParts([...parts, newPart({ amount: left || null })])}
          >
            {t('entry.addLine', 'Add line')}
          </Button>
          <span className="flex-1" />
          <span aria-live="polite" className={left !== 0 ? 'text-sm text-amber-text' : 'text-sm text-muted-foreground'}>
            {t('entry.left', 'Left to assign')}{' '}
            <span className="font-semibold">
              <BankAmount value={left} currency={currency} />
            </span>
          </span>
          <Button variant="ghost" onClick={onClose}>
            {t('common:cancel', 'Cancel')}
          </Button>
          <Button type="submit" variant="primary" icon={Check} loading={isPosting} disabled={left !== 0}>
            {t('entry.post', 'Post and match')}
          </Button>
        </div>
      </div>
    </form>
  )
}
