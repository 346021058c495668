import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { Coins } from 'lucide-react'
import { useMemo, type ReactNode } from 'react'
import { employeeAddress, payTexts } from '~/shared/people/employee'
import type { HrCompany } from '~/modules/people/services/useHrCompany'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Avatar } from '~/shared/ui/Avatar'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { FilterBar } from '~/shared/ui/FilterBar'
import { writeExactly } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordLink } from '~/shared/ui/RecordLink'
import { payrollRoster, type PaySum } from './staff'
import { payrollQuery, type PaidEmployee } from './staffData'

/** What everybody is paid before tax, by the month, with a total for each currency. */
export function PayrollRoster({ company, end }: { company: HrCompany; end: ReactNode }) {
  const { t } = useTranslation('staff')
  return (
    <>
      <FilterBar end={end}>
        <span className="text-sm text-muted-foreground">{t('roster.text', 'Monthly pay before tax')}</span>
      </FilterBar>
      <QueryView
        query={useQuery(payrollQuery(useWorkspaceId(), company))}
        errorTitle={t('pay.failed', 'The pay could not be loaded')}
        empty={<EmptyState icon={Coins} title={t('pay.empty', 'No pay entered yet')} />}
      >
        {(people) => <Roster people={people} />}
      </QueryView>
    </>
  )
}

function Roster({ people: employees }: { people: PaidEmployee[] }) {
  const { t, i18n } = useTranslation('staff')
  const { people, byCurrency, byDepartment } = useMemo(() => payrollRoster(employees), [employees])
  const write = (amount: number, currency: string | null) => writeExactly(amount, currency ?? 'USD', i18n.language)
  const writeSums = (sums: PaySum[]) => sums.map(({ monthly, currency }) => write(monthly, currency)).join(' + ')
  const statedPay = ({ salary_amount, salary_currency, salary_frequency }: PaidEmployee) => {
    const words = payTexts[salary_frequency ?? 'annual']
    const amount = write(salary_amount ?? 0, salary_currency)
    return words ? t(words.key, words.english, { amount }) : amount
  }
  return (
    <>
      <FigureStrip
        figures={byCurrency.map(({ currency, monthly, count }) => ({
          label: t('roster.total', 'Per month in {{currency}}', { currency }),
          value: write(monthly, currency),
          isAmount: true,
          note: t('chart.count', {
            defaultValue_one: '{{count}} person',
            defaultValue_other: '{{count}} people',
            count,
          }),
        }))}
      />
      <dl className="flex shrink-0 flex-wrap gap-x-8 gap-y-1 px-4 pb-4 text-sm md:px-6">
        {byDepartment.map(({ department, sums }) => (
          <div key={department} className="flex gap-2">
            <dt className="text-muted-foreground">{department || t('roster.noDepartment', 'Unassigned')}</dt>
            <dd className="tnum">{writeSums(sums)}</dd>
          </div>
        ))}
      </dl>
      <DataTable
        isCompact
        label={t('roster.title', 'Payroll')}
        rows={people}
        nameOf={(person) => person.legal_name}
        columns={[
          {
            id: 'name',
            label: t('name', 'Name'),
            width: 200,
            grow: 2,
            cell: ({ id, legal_name, avatar_url }) => (
              <RecordLink name={legal_name} href={employeeAddress(id)} url={avatar_url} />
            ),
          },
          { id: 'job', label: t('jobTitle', 'Job title'), width: 160, grow: 1, cell: (one) => one.job_title },
          { id: 'department', label: t('department', 'Department'), width: 120, cell: (one) => one.department },
          { id: 'pay', label: t('pay.tab', 'Pay'), width: 180, isEnd: true, cell: statedPay },
          {
            id: 'month',
            label: t('roster.month', 'Per month'),
            width: 130,
            isEnd: true,
            stays: true,
            cell: (one) => write(one.monthlyGross, one.salary_currency),
          },
        ]}
        listRow={(one) => ({
          href: employeeAddress(one.id),
          mark: <Avatar name={one.legal_name} url={one.avatar_url} size={36} />,
          title: one.legal_name,
          end: write(one.monthlyGross, one.salary_currency),
          detail: [one.job_title, one.department].filter(Boolean).join(comma()),
        })}
      />
    </>
  )
}
