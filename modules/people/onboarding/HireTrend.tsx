/*
 * Draws one bar per month, with the count above it and the short month name below, both in the
 * current language.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'

/** How many people began in each of the last months. */
export function HireTrend({ months }: { months: { month: string; hires: number }[] }) {
  const { t, i18n } = useTranslation('journeys')
  // At least 1, so months without hires don't divide by zero. Counts of 2, 4 and 0 give bars of
  // 50%, 100% and 0%.
  const most = Math.max(1, ...months.map(({ hires }) => hires))
  // A date such as “2030-05-01” is read as midnight UTC; formatted in a zone west of it, it would
  // show April.
  const name = new Intl.DateTimeFormat(i18n.language, { month: 'short', timeZone: 'UTC' })
  return (
    <section className="px-4 py-6 md:px-6">
      <h2 className="text-sm font-semibold">{t('trend', 'Started in the last six months')}</h2>
      <ul className="mt-3 flex max-w-96 gap-3">
        {months.map(({ month, hires }) => (
          <li key={month} className="flex flex-1 flex-col items-center gap-1 text-xs text-muted-foreground">
            <span className="tnum">{hires.toLocaleString(i18n.language)}</span>
            <span aria-hidden className="flex h-12 w-full items-end">
              <span
                className="min-h-px w-full rounded-t-xs bg-chart-1"
                style={{ height: `${(hires / most) * 100}%` }}
              />
            </span>
            {name.format(new Date(month))}
          </li>
        ))}
      </ul>
    </section>
  )
}
