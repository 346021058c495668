import { X } from 'lucide-react'
import { memo, type KeyboardEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AccountPicker } from '~/modules/finance/services/AccountPicker'
import { IconButton } from '~/shared/ui/IconButton'
import { writeCoins } from '~/packages/core/coins'
import { MoneyField } from '~/shared/ui/MoneyField'
import { TextField } from '~/shared/ui/TextField'
import { changedLine, entrySums, withNextLine, type FormLine } from './entryForm'

/** Stays the same function, so that typing draws only the line in which one types. */
type ChangeLines = (change: (lines: FormLine[]) => FormLine[]) => void
type Props = { lines: FormLine[]; currency: string; isTried: boolean; onChange: ChangeLines }

const columns =
  'grid grid-cols-[1fr_1fr_1.75rem] items-start gap-1.5 sm:grid-cols-[minmax(0,1.3fr)_minmax(0,1fr)_8.5rem_8.5rem_1.75rem]'

/** As in other ledgers Enter goes on to the next field, and posts nothing by accident. */
function goOn(event: KeyboardEvent<HTMLFieldSetElement>) {
  if (event.key !== 'Enter' || event.metaKey || event.ctrlKey || !(event.target instanceof HTMLInputElement)) return
  const fields = [...event.currentTarget.querySelectorAll('input')]
  event.preventDefault()
  fields[fields.indexOf(event.target) + 1]?.focus()
}

/** The lines of an entry, as in a ledger. The next one comes by itself. */
export function EntryLines({ lines, currency, isTried, onChange }: Props) {
  const { t, i18n } = useTranslation('finance')
  const write = (amount: number) => writeCoins(amount, currency, i18n.language)
  const { debit, credit, difference } = entrySums(lines, currency)
  return (
    // Keys are heard on the way up from the fields.
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions
    <fieldset onKeyDown={goOn}>
      <legend className="sr-only">{t('entry.lines', 'Lines')}</legend>
      <div
        aria-hidden
        className={`${columns} hidden border-b pb-1.5 text-xs font-medium text-muted-foreground sm:grid`}
      >
        <span>{t('accountName', 'Account')}</span>
        <span>{t('text', 'Text')}</span>
        <span className="text-end">{t('debitIn', 'Debit, {{currency}}', { currency })}</span>
        <span className="text-end">{t('creditIn', 'Credit, {{currency}}', { currency })}</span>
      </div>
      <div className="max-sm:divide-y">
        {lines.map((line) => (
          <EntryLine
            key={line.id}
            line={line}
            currency={currency}
            lacksAccount={isTried && !line.account_id && Boolean(line.debit || line.credit)}
            onChange={onChange}
          />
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

type LineProps = { line: FormLine; currency: string; lacksAccount: boolean; onChange: ChangeLines }

const EntryLine = memo(function EntryLine({ line, currency, lacksAccount, onChange }: LineProps) {
  const { t } = useTranslation('finance')
  const change = (part: Partial<FormLine>) =>
    onChange((lines) => withNextLine(lines.map((one) => (one.id === line.id ? changedLine(one, part) : one))))
  const sides = {
    debit: [t('debit', 'Debit'), t('debitIn', 'Debit, {{currency}}', { currency })],
    credit: [t('credit', 'Credit'), t('creditIn', 'Credit, {{currency}}', { currency })],
  } as const
  return (
    <div className={`${columns} py-2 sm:py-0.5`}>
      <div className="col-span-2 sm:col-span-1">
        <AccountPicker
          hideLabel
          size="sm"
          label={t('accountName', 'Account')}
          value={line.account_id}
          onChange={(account_id) => change({ account_id })}
          problem={lacksAccount ? t('entry.noAccount', 'Choose an account') : undefined}
        />
      </div>
      <div className="order-last col-span-2 sm:order-none sm:col-span-1">
        <TextField
          hideLabel
          size="sm"
          label={t('text', 'Text')}
          placeholder={t('text', 'Text')}
          autoComplete="off"
          value={line.description}
          onChange={(description) => change({ description })}
        />
      </div>
      {(['debit', 'credit'] as const).map((side) => (
        <div key={side} className="max-sm:order-1 [&_input]:text-end">
          <MoneyField
            hideLabel
            isBare
            size="sm"
            label={sides[side][1]}
            placeholder={sides[side][0]}
            min={0}
            currency={currency}
            value={line[side]}
            onChange={(amount) => change({ [side]: amount })}
          />
        </div>
      ))}
      <IconButton
        icon={X}
        size="sm"
        label={t('entry.removeLine', 'Remove line')}
        onClick={() => onChange((lines) => withNextLine(lines.filter(({ id }) => id !== line.id)))}
      />
    </div>
  )
})
