import { useTranslation } from '~/packages/core/languages/useTranslation'
import { coinDigits } from '~/packages/core/coins'
import type { FieldSize } from './fieldBox'
import { FormField, type FieldWords } from './FormField'
import { Input } from './Input'
import { Select } from './Select'
import { numberFormat } from './numberFormat'
import { useNumberText, type NumberRules } from './useNumberText'

type Props = FieldWords &
  Omit<NumberRules, 'decimals' | 'step'> & {
    /** "EUR": decides how many decimals there are. */
    currency: string
    /** With these the currency can be chosen beside the amount. */
    currencies?: string[]
    onCurrencyChange?: (currency: string) => void
    /** The currency stands elsewhere, as in the head of a column; amounts then end on one edge. */
    isBare?: boolean
    placeholder?: string
    size?: FieldSize
    disabled?: boolean
  }

/** An amount in the person's own form, kept to the smallest coin. */
export function MoneyField({
  label,
  hideLabel,
  help,
  problem,
  required,
  currency,
  currencies,
  onCurrencyChange,
  isBare,
  placeholder,
  size,
  disabled,
  ...rules
}: Props) {
  const { t } = useTranslation('common')
  const decimals = coinDigits(currency)
  const number = useNumberText({
    ...rules,
    decimals,
    write: (value, locale) =>
      numberFormat(locale, decimals, Number.isInteger(value) && !isBare ? 0 : decimals).format(value),
  })
  const canChoose = currencies && onCurrencyChange
  return (
    <FormField {...{ label, hideLabel, help, required }} problem={problem ?? number.problem}>
      {(control) => {
        const amount = (
          <Input
            {...control}
            {...number.input}
            placeholder={placeholder}
            disabled={disabled}
            size={size}
            suffix={canChoose || isBare ? undefined : currency}
          />
        )
        if (!canChoose) return amount
        return (
          <div className="isolate flex [&>*]:focus-within:z-sticky">
            <div className="min-w-0 flex-1 [&>*]:rounded-e-none">{amount}</div>
            <div className="-ms-px w-20 shrink-0 [&_button]:rounded-s-none">
              <Select
                label={t('currency', 'Currency')}
                hideLabel
                options={currencies.map((code) => ({ value: code, label: code }))}
                value={currency}
                onChange={onCurrencyChange}
                size={size}
                disabled={disabled}
              />
            </div>
          </div>
        )
      }}
    </FormField>
  )
}
