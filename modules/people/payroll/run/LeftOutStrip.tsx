import { colon } from '~/packages/core/languages/colon'
import { Info, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { groupBy } from '~/modules/people/services/groupBy'
import { periodDays } from '~/packages/core/payroll/periodName'
import { classes } from '~/shared/ui/classes'
import { isOpenRun, payCycles, payrollAddress } from '~/modules/people/payroll/payroll'
import { type PayRun, readLeftOut, type ShownLeftOut } from '~/modules/people/payroll/payrollData'
import { usePayroll } from '~/modules/people/payroll/usePayroll'
import { TypedHours } from './TypedHours'

/** These people are paid, and something is to be looked at. */
const isNote = (reason?: string) => reason === 'no_rate' || reason === 'on_leave' || reason === 'later_hours'

/** Who of the company is not paid in a run: a line for each reason. What keeps the run from being approved is amber. */
export function LeftOutStrip({ run }: { run: PayRun }) {
  const { t } = useTranslation('payroll')
  const [typed, setTyped] = useState<ShownLeftOut>()
  const people = readLeftOut(run.left_out)
  if (people.length === 0) return null
  const groups = [...groupBy(people, ({ reason, detail = '' }) => `${reason} ${detail}`).values()]
  const notes = groups.filter(([first]) => isNote(first?.reason))
  const others = groups.filter((group) => !notes.includes(group))
  const count = others.flat().length
  const list = (shown: ShownLeftOut[][]) => (
    <ul>
      {shown.map((group) => (
        <Reason
          key={`${group[0]?.reason} ${group[0]?.detail}`}
          people={group}
          run={isOpenRun(run) ? run : undefined}
          onType={setTyped}
        />
      ))}
    </ul>
  )
  return (
    <section
      aria-label={t('leftOut.title', 'Left out')}
      className="max-h-40 shrink-0 overflow-y-auto border-t bg-muted/40 px-4 py-2.5 text-sm md:px-6"
    >
      {list(notes)}
      {count > 0 && (
        <p className="font-semibold">
          {t('leftOut.count', {
            defaultValue_one: '1 person is left out.',
            defaultValue_other: '{{count}} people are left out.',
            count,
          })}
        </p>
      )}
      {list(others)}
      {typed && <TypedHours run={run} person={typed} onClose={() => setTyped(undefined)} />}
    </section>
  )
}

type ReasonProps = {
  people: ShownLeftOut[]
  /** As long as it is open. */
  run: PayRun | undefined
  onType: (person: ShownLeftOut) => void
}

function Reason({ people, run, onType }: ReasonProps) {
  const { t, i18n } = useTranslation('payroll')
  const [{ reason, detail = '' } = { reason: '' }] = people
  const list = new Intl.ListFormat(i18n.language, { type: 'conjunction' })
  const names = list.format(people.map(({ name }) => name))
  const [country = '', year = ''] = detail.split(' ')
  const isMissingTable = reason === 'no_tax_table'
  const waits = (reason === 'no_hours' || reason === 'later_hours') && detail !== ''
  const cycle = payCycles[detail]
  const writeWeeks = (weeks: string) =>
    new Intl.ListFormat(i18n.language, { type: 'unit' }).format(
      weeks.split(' ').map((week) => {
        const [start = '', end = ''] = week.split('/')
        return periodDays({ pay_period_start: start, pay_period_end: end }, i18n.language)
      }),
    )
  const words: Record<string, string> = {
    no_tax_table: t('leftOut.noTable', 'No tax table for {{country}}, {{year}}', {
      country: /^[A-Z]{2}$/.test(country)
        ? new Intl.DisplayNames([i18n.language], { type: 'region' }).of(country)
        : '—',
      year: year || country,
    }),
    unknown_country: t('leftOut.unknownCountry', 'Unknown country “{{country}}”', { country: detail }),
    no_salary: t('leftOut.noSalary', 'No salary'),
    other_currency: t('leftOut.currency', 'Paid in {{currency}}', { currency: detail }),
    not_employed: t('leftOut.notEmployed', 'Not employed in this period'),
    other_frequency: t('leftOut.frequency', 'Paid in other runs: {{frequency}}', {
      frequency: cycle ? t(cycle.key, cycle.english) : detail,
    }),
    other_run: t('leftOut.otherRun', 'Another run pays these days'),
    no_hours: detail
      ? t('leftOut.waiting', 'Approved, to be paid later: {{weeks}}', { weeks: writeWeeks(detail) })
      : t('leftOut.noHours', 'No approved hours'),
    next_hours: t('leftOut.next', 'Approved, paid with the next run: {{weeks}}', { weeks: writeWeeks(detail) }),
    later_hours: t('leftOut.waiting', 'Approved, to be paid later: {{weeks}}', { weeks: writeWeeks(detail) }),
    on_leave: t('leftOut.onLeave', 'On long leave, and paid in full'),
    no_rate: t('leftOut.noRate', 'Commissions in {{currency}} wait for an exchange rate', { currency: detail }),
    not_by_payroll: t('leftOut.notByPayroll', 'Not paid by payroll'),
  }
  const canType = run && reason === 'no_hours' && !detail
  const isWarning = isMissingTable || reason === 'unknown_country' || (isNote(reason) && reason !== 'later_hours')
  const Icon = isWarning ? TriangleAlert : Info
  return (
    <li className={classes('flex items-start gap-2 py-0.5', isWarning && 'text-amber-text')}>
      <Icon size={16} aria-hidden className="mt-0.5 shrink-0" />
      <span>
        <span className="font-medium">
          {words[reason] ?? reason}
          {colon()}
        </span>
        {canType && people.length > 1
          ? list.formatToParts(people.map(({ name }) => name)).map(({ type, value }, place) => {
              // Signs stand between the names.
              const person = type === 'element' && people[place / 2]
              if (!person) return value
              return (
                <button
                  key={person.employee_id}
                  type="button"
                  aria-label={t('leftOut.typeOf', 'Enter hours of {{name}}', { name: person.name })}
                  title={t('leftOut.type', 'Enter hours')}
                  onClick={() => onType(person)}
                  className="font-medium text-primary-text hover:underline"
                >
                  {value}
                </button>
              )
            })
          : names}
        {run && waits && <TakeInHours run={run} people={people} />}
        {canType && people.length === 1 && (
          <button
            type="button"
            onClick={() => onType(people[0]!)}
            className="ms-2 font-medium text-primary-text hover:underline"
          >
            {t('leftOut.type', 'Enter hours')}
          </button>
        )}
        {(waits || reason === 'no_hours' || reason === 'next_hours') && (
          <Link to="/hr/time/review" className="ms-2 font-medium underline">
            {t('leftOut.review', 'Open timesheets')}
          </Link>
        )}
        {reason === 'no_rate' && (
          <Link to="/finance/settings" className="ms-2 font-medium underline">
            {t('books.add', 'Add a rate')}
          </Link>
        )}
        {isMissingTable && (
          <Link to={`${payrollAddress}/tax?country=${country}&year=${year}`} className="ms-2 font-medium underline">
            {t('leftOut.addTable', 'Add tax table')}
          </Link>
        )}
      </span>
    </li>
  )
}

/** Pays hours in this run that were approved to be paid later. */
function TakeInHours({ run, people }: { run: PayRun; people: ShownLeftOut[] }) {
  const { t } = useTranslation('payroll')
  const { takeInHours: take } = usePayroll()
  return (
    <button
      type="button"
      disabled={take.isPending}
      onClick={() => take.mutate({ runId: run.id, employeeIds: people.map(({ employee_id }) => employee_id) })}
      className="ms-2 font-medium text-primary-text hover:underline disabled:opacity-50"
    >
      {t('leftOut.takeIn', 'Pay in this run')}
    </button>
  )
}
