import { colon } from '~/packages/core/languages/colon'
import { inLine } from '~/packages/core/languages/inLine'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeCoins } from '~/packages/core/coins'
import { writeExactly } from '~/shared/ui/money'
import { nameOfLine } from '~/packages/core/payroll/lineNames'
import { type YearSums, yearSums } from '~/packages/core/payroll/yearSums'
import { readLines, type ShownLine } from '~/modules/people/payroll/payrollData'
import type { Json } from '~/packages/db/database.types'
import { writeHours } from '~/modules/people/services/writeHours'

export type ShownPayslip = {
  currency: string
  earnings: Json
  taxes: Json
  deductions: Json
  gross_pay: number
  net_pay: number
  tax_table: string | null
  registration_number: string | null
} & YearSums

/** What somebody earned, what was taken from it, and what is left. */
export function PayslipLines({ slip }: { slip: ShownPayslip }) {
  const { t, i18n } = useTranslation('payroll')
  const { currency } = slip
  const write = (amount: number) => writeExactly(amount, currency, i18n.language)
  const note = ({ hours, rate, wished }: ShownLine) =>
    wished !== undefined
      ? t('cut', 'Cut from {{amount}}, so that the net pay is not below 0', { amount: write(wished) })
      : hours !== undefined && `${writeHours(hours, i18n.language)} × ${writeCoins(rate ?? 0, currency, i18n.language)}`
  const group = (title: string, stored: Json, sign = 1) => {
    const lines = readLines(stored).filter(({ amount, wished }) => amount !== 0 || wished)
    if (lines.length === 0) return null
    return (
      <section aria-label={title}>
        <h3 className="mb-1 text-xs font-medium text-muted-foreground">{title}</h3>
        <dl className="divide-y border-y text-sm">
          {lines.map((line, index) => (
            // oxlint-disable-next-line react/no-array-index-key -- two lines may have the same name
            <div key={index} className="flex items-baseline gap-3 py-2">
              <dt className="min-w-0 flex-1">
                {nameOfLine(line, t)}
                <span className="block text-xs text-muted-foreground">{note(line)}</span>
              </dt>
              <dd className="tnum">
                <bdi>{write(line.amount * sign)}</bdi>
              </dd>
            </div>
          ))}
        </dl>
      </section>
    )
  }
  const year = yearSums(slip)
  const sum = (label: string, amount: number) => (
    <p className="flex items-baseline justify-between font-semibold">
      {label} <bdi className="tnum">{write(amount)}</bdi>
    </p>
  )
  return (
    <div className="grid gap-4">
      {group(t('earnings', 'Earnings'), slip.earnings)}
      {sum(t('figure.gross', 'Gross'), slip.gross_pay)}
      {group(t('taxes', 'Tax and contributions'), slip.taxes, -1)}
      {group(t('deductions', 'Deductions'), slip.deductions, -1)}
      <div className="border-t pt-3 text-lg">{sum(t('netPay', 'Net Pay'), slip.net_pay)}</div>
      {year.length > 0 && (
        <section aria-label={t('yearSoFar', 'This year so far')}>
          <h3 className="mb-1 text-xs font-medium text-muted-foreground">{t('yearSoFar', 'This year so far')}</h3>
          <dl className="grid gap-1 text-sm">
            {year.map(({ key, english, amount }) => (
              <div key={key} className="flex items-baseline justify-between">
                <dt>{t(key, english)}</dt>
                <dd className="tnum">
                  <bdi>{write(amount)}</bdi>
                </dd>
              </div>
            ))}
          </dl>
        </section>
      )}
      <div className="grid gap-1 text-xs text-muted-foreground">
        {slip.tax_table && <p>{t('taxedBy', 'Taxed by “{{table}}”', { table: slip.tax_table })}</p>}
        {slip.registration_number && (
          <p>
            {t('registration', 'Registration number')}
            {colon()}
            {inLine(slip.registration_number)}
          </p>
        )}
      </div>
    </div>
  )
}
