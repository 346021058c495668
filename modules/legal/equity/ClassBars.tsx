import { TextLink } from '~/shared/ui/TextLink'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classList, isPool } from './equity'
import type { ClassTotals } from './equityData'
import { percentOf } from './shares'
import { useShareFormat } from './useEquity'

/** Each share class with what is issued, set aside and free. One that only sets shares aside stands among the pools. */
export function ClassBars({ classes, title }: { classes: ClassTotals[]; title?: string }) {
  const { t } = useTranslation('equity')
  const { count } = useShareFormat()
  const shown = classes.length === 1 ? classes : classes.filter((one) => !isPool(one))
  const write = (shares: number) => (shares === 0 ? '—' : count(shares))
  const cell = 'tnum px-2 py-3 text-end'
  const head = 'px-2 py-2 text-end text-xs font-medium text-muted-foreground whitespace-nowrap'
  const dot = 'me-1.5 inline-block size-2 rounded-full align-baseline'
  return (
    <section aria-labelledby="equity-classes">
      <h2 id="equity-classes" className="heading mb-2 text-lg">
        {title ?? t('tab.classes', 'Classes')}
      </h2>
      <div tabIndex={-1} className="overflow-x-auto">
        <table className="w-full text-sm">
          <thead>
            <tr className="border-b">
              <th className={`${head} ps-0 text-start`}>{t('class.title', 'Class')}</th>
              <th className="w-2/5 max-md:hidden" aria-hidden />
              <th className={head}>
                <span className={`${dot} bg-primary`} />
                {t('issued', 'Issued')}
              </th>
              <th className={head}>
                <span className={`${dot} bg-primary/35`} />
                {t('pool.short', 'Pool')}
              </th>
              <th className={`${head} max-sm:hidden`}>
                <span className={`${dot} border bg-muted`} />
                {t('free', 'Free')}
              </th>
              <th className={`${head} pe-0`}>{t('authorized', 'Authorized')}</th>
            </tr>
          </thead>
          <tbody>
            {shown.map(({ id, class_name, authorized, issued, pool, free }) => {
              const whole = Math.max(authorized, issued + pool)
              return (
                <tr key={id} className="border-b">
                  <td className="py-3 pe-2 font-medium">
                    <TextLink isPlain to={`${classList.href}/${id}`}>
                      {class_name}
                    </TextLink>
                  </td>
                  <td aria-hidden className="px-2 max-md:hidden">
                    <div className="flex h-2 gap-px overflow-hidden rounded-full bg-muted">
                      <div className="bg-primary" style={{ width: `${percentOf(issued, whole)}%` }} />
                      <div className="bg-primary/35" style={{ width: `${percentOf(pool, whole)}%` }} />
                    </div>
                  </td>
                  <td className={cell}>{write(issued)}</td>
                  <td className={cell}>{write(pool)}</td>
                  <td className={`${cell} max-sm:hidden`}>{write(Math.max(free, 0))}</td>
                  <td className={`${cell} pe-0 font-semibold`}>{write(authorized)}</td>
                </tr>
              )
            })}
          </tbody>
        </table>
      </div>
    </section>
  )
}
