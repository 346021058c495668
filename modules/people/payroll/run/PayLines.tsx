import { useQuery } from '@tanstack/react-query'
import { Calculator } from 'lucide-react'
import { Link, useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Avatar } from '~/shared/ui/Avatar'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { writeCoins } from '~/packages/core/coins'
import { QueryView } from '~/shared/ui/QueryView'
import { type PayRun, type Payslip, payslipsQuery, readLines } from '~/modules/people/payroll/payrollData'
import { PayslipSheet } from './PayslipSheet'
import { writeHours } from '~/modules/people/services/writeHours'

type Amount = 'base_pay' | 'variable_pay' | 'gross_pay' | 'tax' | 'deducted' | 'net_pay'

/** What each person gets, with the sums below. A line opens its payslip. */
export function PayLines({ run }: { run: PayRun }) {
  const { t } = useTranslation('payroll')
  return (
    <QueryView
      query={useQuery(payslipsQuery(useWorkspaceId(), run.id))}
      errorTitle={t('linesFailed', 'The payslips could not be loaded')}
      empty={
        <EmptyState
          icon={Calculator}
          title={t('noLines', 'No payslips yet — calculate the pay run to generate employee lines.')}
        />
      }
    >
      {(slips) => <Lines run={run} slips={slips} />}
    </QueryView>
  )
}

function Lines({ run, slips }: { run: PayRun; slips: Payslip[] }) {
  const { t, i18n } = useTranslation('payroll')
  const [params, setParams] = useSearchParams()
  const currency = run.currency ?? 'USD'
  const opened = slips.find(({ id }) => id === params.get('payslip'))
  const write = (amount: number) => (amount === 0 ? null : <bdi>{writeCoins(amount, currency, i18n.language)}</bdi>)
  /** With the rate, unless overtime has another one. */
  const hoursOf = ({ earnings }: Payslip) => {
    const [worked, ...more] = readLines(earnings).filter(({ hours }) => hours)
    if (!worked) return null
    const sum = [worked, ...more].reduce((hours, line) => hours + (line.hours ?? 0), 0)
    const hours = writeHours(sum, i18n.language)
    return more.length > 0 ? hours : `${hours} × ${writeCoins(worked.rate ?? 0, currency, i18n.language)}`
  }
  const amount = (id: Amount, label: string, stays = false) => ({
    id,
    label,
    width: 120,
    isEnd: true,
    stays,
    cell: (slip: Payslip) => write(slip[id]),
  })
  const columns = [
    {
      id: 'name',
      label: t('peopleIn', {
        defaultValue_one: '1 person, amounts in {{currency}}',
        defaultValue_other: '{{count}} people, amounts in {{currency}}',
        count: slips.length,
        currency,
      }),
      width: 250,
      grow: 2,
      cell: (slip: Payslip) => (
        <Link to={`?payslip=${slip.id}`} replace className="flex items-center gap-2.5 font-medium">
          <Avatar name={slip.employee_name} url={slip.employee?.avatar_url} size={20} />
          <span className="truncate">{slip.employee_name}</span>
          <span className="text-xs font-normal text-muted-foreground">{hoursOf(slip)}</span>
        </Link>
      ),
    },
    amount('gross_pay', t('column.gross', 'Gross'), true),
    { ...amount('tax', t('taxes', 'Tax and contributions'), true), width: 170 },
    amount('net_pay', t('column.net', 'Net'), true),
  ]
  // The last of those that may go are the first to go.
  columns.splice(
    1,
    0,
    amount('base_pay', t('column.pay', 'Pay')),
    amount('variable_pay', t('column.variable', 'Bonus, commission')),
  )
  columns.splice(5, 0, amount('deducted', t('column.deductions', 'Deductions'), true))
  const names: Amount[] = ['base_pay', 'variable_pay', 'gross_pay', 'tax', 'deducted', 'net_pay']
  const sums = Object.fromEntries(
    names.map((name) => [
      name,
      <bdi key={name}>
        {writeCoins(
          slips.reduce((sum, slip) => sum + slip[name], 0),
          currency,
          i18n.language,
        )}
      </bdi>,
    ]),
  )
  return (
    <>
      <DataTable
        isCompact
        label={t('payslips', 'Payslips')}
        rows={slips}
        columns={columns}
        nameOf={({ employee_name }) => employee_name}
        sums={{ name: t('total', 'Total'), ...sums }}
        openId={opened?.id}
        listRow={(slip) => ({
          href: `?payslip=${slip.id}`,
          title: slip.employee_name,
          end: write(slip.net_pay),
          // Phones name the amounts as the columns do.
          detail: [
            `${t('column.gross', 'Gross')} ${writeCoins(slip.gross_pay, currency, i18n.language)}`,
            `${t('taxes', 'Tax and contributions')} ${writeCoins(slip.tax, currency, i18n.language)}`,
          ].join(' · '),
        })}
      />
      {opened && (
        <PayslipSheet key={opened.id} run={run} slip={opened} onClose={() => setParams({}, { replace: true })} />
      )}
    </>
  )
}
