import { useRef, useState } from 'react'
import { leaveTypes, type LeaveType } from '~/modules/people/services/leaveTypes'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Avatar } from '~/shared/ui/Avatar'
import { useRowsInView } from '~/shared/ui/useRowsInView'
import { classes } from '~/shared/ui/classes'
import type { BalanceLine } from '~/packages/core/leave/balances'
import { ChangeAllowance } from './ChangeAllowance'
import type { LeavePerson } from './leaveData'
import { scrollingOf } from './longLists'
import { useBalances } from './useBalances'
import { YearSteps } from './YearSteps'

const shown: LeaveType[] = ['annual', 'sick', 'compassionate', 'unpaid']
const rowHeight = 40

/** What everybody has left this year. A click gives somebody other days. */
export function LeaveBalances({ people }: { people: LeavePerson[] }) {
  const { t, i18n } = useTranslation('leave')
  const [chosen, setYear] = useState<number>()
  const { year, balancesOf } = useBalances(chosen)
  const [opened, setOpened] = useState<LeavePerson>()
  const rows = useRef<HTMLDivElement>(null)
  const { first, end, style } = useRowsInView({ scroller: rows, count: people.length, rowHeight, most: 100 })
  const write = (line: BalanceLine | undefined) => {
    if (!line) return '—'
    const used = line.used_days.toLocaleString(i18n.language)
    return line.total_days > 0
      ? `${line.remaining_days.toLocaleString(i18n.language)} / ${(line.total_days + line.carried_over).toLocaleString(i18n.language)}`
      : used
  }
  const grid = 'grid min-w-144 grid-cols-[minmax(150px,2fr)_repeat(4,minmax(84px,1fr))] items-center gap-4 px-4'
  return (
    <section aria-label={t('balances', 'Balances')} className="min-w-0 rounded-lg border bg-card">
      <header className="flex h-11 items-center ps-4 pe-2">
        <h2 className="flex-1 text-sm font-semibold">{t('daysLeft', 'Days left')}</h2>
        <YearSteps year={year} onChange={setYear} />
      </header>
      <div className={classes('rounded-b-lg border-t', scrollingOf(people.length))}>
        <div className={`${grid} sticky top-0 z-sticky h-9 border-b bg-card text-xs font-medium text-muted-foreground`}>
          <span>{t('person', 'Person')}</span>
          {shown.map((type) => (
            <span key={type} className="truncate text-end">
              {t(leaveTypes[type].key, leaveTypes[type].english)}
            </span>
          ))}
        </div>
        <div ref={rows}>
          <div style={style}>
            {people.slice(first, end).map((person) => {
              const lines = balancesOf?.(person)
              return (
                <button
                  key={person.employee_id}
                  type="button"
                  onClick={() => setOpened(person)}
                  className={`${grid} ring-inset-focus w-full border-b text-start text-sm hover:bg-hover`}
                  style={{ height: rowHeight }}
                >
                  <span className="flex min-w-0 items-center gap-2">
                    <Avatar name={person.name} url={person.avatar_url} size={20} />
                    <span className="truncate font-medium">{person.name}</span>
                  </span>
                  {shown.map((type) => (
                    <span key={type} className="tnum text-end">
                      {lines && write(lines.find((line) => line.leave_type === type))}
                    </span>
                  ))}
                </button>
              )
            })}
          </div>
        </div>
      </div>
      {opened && <ChangeAllowance person={opened} year={year} onClose={() => setOpened(undefined)} />}
    </section>
  )
}
