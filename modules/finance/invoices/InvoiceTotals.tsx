import { useTranslation } from 'react-i18next'
import { classes } from '~/shared/ui/classes'
import { writeExactly } from '~/shared/ui/money'

type Props = { subtotal: number; tax: number; taxRate: number | null; total: number; currency: string }

/** The sums at the foot of an invoice. */
export function InvoiceTotals({ subtotal, tax, taxRate, total, currency }: Props) {
  const { t, i18n } = useTranslation('sales')
  const rate = ((taxRate ?? 0) / 100).toLocaleString(i18n.language, { style: 'percent', maximumFractionDigits: 2 })
  const rows: [string, number][] = [
    [t('invoices.subtotal', 'Subtotal'), subtotal],
    [t('invoices.taxOf', 'Tax {{rate}}', { rate }), tax],
    [t('invoices.total', 'Total'), total],
  ]
  return (
    <dl className="ms-auto grid w-full max-w-64 gap-1.5 text-sm">
      {rows.map(([label, amount], index) => {
        const isTotal = index === rows.length - 1
        return (
          <div key={label} className={classes('flex justify-between gap-4', isTotal && 'border-t pt-1.5 font-medium')}>
            <dt className={isTotal ? undefined : 'text-muted-foreground'}>{label}</dt>
            <dd className="tnum">
              <bdi>{writeExactly(amount, currency, i18n.language)}</bdi>
            </dd>
          </div>
        )
      })}
    </dl>
  )
}
