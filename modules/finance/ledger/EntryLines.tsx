import { X } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { AccountPicker } from '~/modules/finance/services/AccountPicker'
import { IconButton } from '~/shared/ui/IconButton'
import { coinDigits } from '~/shared/ui/money'
import { MoneyField } from '~/shared/ui/MoneyField'
import { TextField } from '~/shared/ui/TextField'
import { changedLine, entrySums, withNextLine, type FormLine } from './entryForm'

type Props = { lines: FormLine[]; currency: string; isTried: boolean; onChange: (lines: FormLine[]) => void }

const columns =
  'grid grid-cols-[1fr_1fr_1.75rem] items-start gap-1.5 sm:grid-cols-[minmax(0,1.3fr)_minmax(0,1fr)_8.5rem_8.5rem_1.75rem]'

/** The lines of an entry, as in a ledger. The next one comes by itself. */
export function EntryLines({ lines, currency, isTried, onChange }: Props) {
  const { t, i18n } = useTranslation('finance')
  const decimals = coinDigits(currency || 'EUR')
  const write = (amount: number) =>
    amount.toLocaleString(i18n.language, { minimumFractionDigits: decimals, maximumFractionDigits: decimals })
  const { debit, credit, difference } = entrySums(lines, currency || 'EUR')
  const change = (id: string, part: Partial<FormLine>) =>
    onChange(withNextLine(lines.map((line) => (line.id === id ? changedLine(line, part) : line))))
  const words = {
    account: t('accountName', 'Account'),
    text: t('text', 'Text'),
    debit: t('debitIn', 'Debit, {{currency}}', { currency }),
    credit: t('creditIn', 'Credit, {{currency}}', { currency }),
  }
  return (
    <fieldset>
      <legend className="sr-only">{t('entry.lines', 'Lines')}</legend>
      <div
        aria-hidden
        className={`${columns} hidden border-b pb-1.5 text-xs font-medium text-muted-foreground sm:grid`}
      >
        <span>{words.account}</span>
        <span>{words.text}</span>
        <span className="text-end">{words.debit}</span>
        <span className="text-end">{words.credit}</span>
      </div>
      <div className="divide-y sm:divide-y-0">
        {lines.map((line) => (
          <div key={line.id} className={`${columns} py-2 sm:py-0.5`}>
            <div className="col-span-2 sm:col-span-1">
              <AccountPicker
                hideLabel
                size="sm"
                label={words.account}
                value={line.account_id}
                onChange={(account_id) => change(line.id, { account_id })}
                problem={
                  isTried && !line.account_id && (line.debit || line.credit)
                    ? t('entry.noAccount', 'Choose an account')
                    : undefined
                }
              />
            </div>
            <div className="order-last col-span-2 sm:order-none sm:col-span-1">
              <TextField
                hideLabel
                size="sm"
                label={words.text}
                placeholder={words.text}
                autoComplete="off"
                value={line.description}
                onChange={(description) => change(line.id, { description })}
              />
            </div>
            {(['debit', 'credit'] as const).map((side) => (
              <div key={side} className="max-sm:order-1 [&_input]:text-end">
                <MoneyField
                  hideLabel
                  isBare
                  size="sm"
                  label={words[side]}
                  placeholder={side === 'debit' ? t('debit', 'Debit') : t('credit', 'Credit')}
                  min={0}
                  currency={currency || 'EUR'}
                  value={line[side]}
                  onChange={(amount) => change(line.id, { [side]: amount })}
                />
              </div>
            ))}
            <IconButton
              icon={X}
              size="sm"
              label={t('entry.removeLine', 'Remove line')}
              disabled={lines.length === 1}
              onClick={() => onChange(withNextLine(lines.filter((other) => other !== line)))}
            />
          </div>
        ))}
      </div>
      <div
        className={`${columns} mt-1.5 border-t border-foreground pt-2 text-sm font-semibold [&>span]:pe-2`}
        aria-live="polite"
      >
        <span className={difference > 0 ? 'text-amber-text' : ''}>
          {difference > 0
            ? t('entry.apart', '{{difference}} apart', { difference: write(difference) })
            : debit === 0 && isTried
              ? t('entry.noAmount', 'Enter an amount')
              : t('total', 'Total')}
        </span>
        <span className="hidden sm:block" />
        <span className="tnum text-end">{write(debit)}</span>
        <span className="tnum text-end max-sm:hidden">{write(credit)}</span>
      </div>
    </fieldset>
  )
}
