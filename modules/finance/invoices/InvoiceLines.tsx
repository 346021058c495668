import { Plus, X } from 'lucide-react'
import type { MouseEvent } from 'react'
import { flushSync } from 'react-dom'
import { useTranslation } from 'react-i18next'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { writeExactly } from '~/shared/ui/money'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import { TextField } from '~/shared/ui/TextField'
import { focusFirst } from '~/shared/ui/useFocusInPlace'
import { lineAmount, newLine, type InvoiceLine } from './invoices'

type Props = { lines: InvoiceLine[]; currency: string; onChange: (lines: InvoiceLine[]) => void }

const columns =
  'grid grid-cols-[4.5rem_1fr_auto_1.75rem] items-center gap-2 sm:grid-cols-[1fr_5rem_8.5rem_6.5rem_1.75rem]'

/** What is sold, how much of it, and at what price. On a phone the words stand above the figures. */
export function InvoiceLines({ lines, currency, onChange }: Props) {
  const { t, i18n } = useTranslation('sales')
  const change = (id: string, changes: Partial<InvoiceLine>) =>
    onChange(lines.map((line) => (line.id === id ? { ...line, ...changes } : line)))
  const add = ({ currentTarget }: MouseEvent) => {
    flushSync(() => onChange([...lines, newLine()]))
    focusFirst(currentTarget.closest('fieldset')?.querySelector('[data-lines]')?.lastElementChild)
  }
  const words = {
    description: t('invoices.description', 'Description'),
    quantity: t('invoices.quantity', 'Quantity'),
    price: t('invoices.price', 'Price'),
  }
  return (
    <fieldset>
      <legend className="sr-only">{t('invoices.lines', 'Lines')}</legend>
      <div aria-hidden className={`${columns} mb-1.5 hidden text-sm font-medium sm:grid`}>
        <span>{words.description}</span>
        <span>{words.quantity}</span>
        <span>{words.price}</span>
        <span className="text-end">{t('amount', 'Amount')}</span>
      </div>
      <div data-lines className="grid gap-4 sm:gap-2">
        {lines.map((line) => (
          <div key={line.id} className={columns}>
            <div className="col-span-full sm:col-span-1">
              <TextField
                hideLabel
                label={words.description}
                placeholder={words.description}
                autoComplete="off"
                value={line.description}
                onChange={(description) => change(line.id, { description })}
              />
            </div>
            <NumberField
              hideLabel
              label={words.quantity}
              value={line.quantity}
              onChange={(quantity) => change(line.id, { quantity })}
            />
            <MoneyField
              hideLabel
              label={words.price}
              currency={currency}
              value={line.unit_price}
              onChange={(unit_price) => change(line.id, { unit_price })}
            />
            <bdi className="tnum text-end text-sm">
              {writeExactly(lineAmount(line, currency), currency, i18n.language)}
            </bdi>
            <IconButton
              icon={X}
              size="sm"
              label={t('invoices.removeLine', 'Remove line')}
              disabled={lines.length === 1}
              onClick={() => onChange(lines.filter((other) => other !== line))}
            />
          </div>
        ))}
      </div>
      <div className="mt-2 -ms-2.5 flex">
        <Button variant="ghost" size="sm" icon={Plus} onClick={add}>
          {t('invoices.addLine', 'Add line')}
        </Button>
      </div>
    </fieldset>
  )
}
