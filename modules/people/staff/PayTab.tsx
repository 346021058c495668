import { useQuery } from '@tanstack/react-query'
import { Coins, Plus } from 'lucide-react'
import { useState } from 'react'
import { payTexts } from '~/shared/people/employee'
import { bandsQuery } from '~/modules/people/services/hrRules'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { PartProps } from '~/shared/nav/feature'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { LongTextProperty } from '~/shared/records/properties'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { writeDay } from '~/shared/ui/days'
import { EmptyState } from '~/shared/ui/EmptyState'
import { writeExactly } from '~/shared/ui/money'
import { PropertyList } from '~/shared/ui/PropertyList'
import { QueryView } from '~/shared/ui/QueryView'
import { Tag } from '~/shared/ui/Tag'
import { useToday } from '~/shared/ui/useToday'
import { ChangePay } from './ChangePay'
import { employeeQuery, payQuery, type PayChange, type WholeEmployee } from './staffData'
import { useStaffChanges } from './useStaffChanges'
import { MarkedText } from '~/shared/ui/MarkedText'

/** What somebody earns, and each change of it. */
export function PayTab({ recordId }: PartProps) {
  const { t } = useTranslation('staff')
  const { data: employee } = useQuery(employeeQuery(useWorkspaceId(), recordId))
  const query = useQuery(payQuery(recordId))
  const [isOpen, setOpen] = useState(false)
  const { update } = useStaffChanges()
  const change = (
    <Button icon={Plus} onClick={() => setOpen(true)}>
      {t('pay.change', 'Change pay')}
    </Button>
  )
  return (
    <div className="mx-auto max-w-read px-4 py-5 md:px-6">
      <QueryView
        query={query}
        errorTitle={t('pay.failed', 'The pay could not be loaded')}
        empty={<EmptyState icon={Coins} size="panel" title={t('pay.empty', 'No pay entered yet')} actions={change} />}
      >
        {(changes) => (
          <>
            <div className="mb-4 flex items-start gap-4">
              <div className="min-w-0 flex-1">{employee && <PayNow employee={employee} />}</div>
              {change}
            </div>
            <ol aria-label={t('pay.history', 'Changes of pay')} className="divide-y border-y">
              {changes.map((one, index) => (
                <PayRow key={one.id} change={one} before={changes[index + 1]} />
              ))}
            </ol>
          </>
        )}
      </QueryView>
      {employee && (
        <div className="mt-5">
          <PropertyList>
            <LongTextProperty
              draftOf={`${recordId}:pay`}
              label={t('pay.variable', 'Variable pay')}
              value={employee.variable_pay_notes}
              save={(variable_pay_notes) => update.mutateAsync({ id: recordId, variable_pay_notes })}
            />
          </PropertyList>
        </div>
      )}
      <FeatureParts place="employee pay" recordId={recordId} />
      {isOpen && employee && <ChangePay employee={employee} onClose={() => setOpen(false)} />}
    </div>
  )
}

/** Today's pay, and where it stands among the others of the department. */
function PayNow({ employee }: { employee: WholeEmployee }) {
  const { t, i18n } = useTranslation('staff')
  const { data: bands = [] } = useQuery(bandsQuery(useWorkspaceId()))
  const { salary_amount, salary_currency, salary_frequency, department, job_title } = employee
  if (!salary_amount) return null
  const currency = salary_currency ?? 'USD'
  const fitting = bands.filter(
    (one) => one.department === department && one.currency === currency && one.frequency === salary_frequency,
  )
  const band = fitting.find((one) => one.job_title === job_title) ?? fitting.find((one) => !one.job_title)
  const words = payTexts[salary_frequency ?? 'annual']
  const write = (amount: number) => writeExactly(amount, currency, i18n.language)
  return (
    <>
      <p className="text-sm text-muted-foreground">
        <MarkedText
          text={words ? t(words.key, words.english) : '{{amount}}'}
          values={{ amount: <bdi className="heading tnum text-2xl text-foreground">{write(salary_amount)}</bdi> }}
        />
      </p>
      {band && (
        <p className="mt-1 text-xs text-muted-foreground">
          {t('pay.band', '{{department}} earns {{from}} to {{to}}', {
            department,
            from: write(band.min_amount),
            to: write(band.max_amount),
          })}
        </p>
      )}
    </>
  )
}

function PayRow({ change, before }: { change: PayChange; before: PayChange | undefined }) {
  const { t, i18n } = useTranslation('staff')
  const { salary_amount: amount, salary_currency, salary_frequency, effective_date, change_reason } = change
  const isAhead = effective_date > useToday()
  const currency = salary_currency ?? 'USD'
  const words = payTexts[salary_frequency ?? 'annual']
  const isAlike = before?.salary_currency === salary_currency && before?.salary_frequency === salary_frequency
  const difference = isAlike && amount && before.salary_amount ? amount - before.salary_amount : undefined
  return (
    <li className="flex items-start gap-4 py-3 text-sm">
      <span className="w-28 shrink-0 text-muted-foreground">{writeDay(effective_date, i18n.language)}</span>
      <span className="min-w-0 flex-1">
        <span className="flex flex-wrap items-center gap-2">
          <span className="text-muted-foreground">
            <MarkedText
              text={amount && words ? t(words.key, words.english) : '{{amount}}'}
              values={{
                amount: (
                  <bdi className="tnum font-medium text-foreground">
                    {amount ? writeExactly(amount, currency, i18n.language) : '—'}
                  </bdi>
                ),
              }}
            />
          </span>
          {isAhead && <Tag>{t('pay.ahead', 'Begins later')}</Tag>}
        </span>
        {change_reason && <span className="block text-muted-foreground">{change_reason}</span>}
      </span>
      {difference !== undefined && (
        <bdi
          className={classes(
            'tnum shrink-0',
            difference > 0 ? 'text-green-text' : difference < 0 ? 'text-red-text' : 'text-muted-foreground',
          )}
        >
          {difference > 0 && '+'}
          {writeExactly(difference, currency, i18n.language)}
        </bdi>
      )}
    </li>
  )
}
