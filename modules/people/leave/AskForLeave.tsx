import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { leaveTypes, type LeaveType } from '~/modules/people/services/leaveTypes'
import { holidaysQuery, leavePoliciesQuery } from '~/modules/people/services/hrRules'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useForm } from '~/shared/records/useForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { Checkbox } from '~/shared/ui/Checkbox'
import { classes } from '~/shared/ui/classes'
import { daysBetween } from '~/shared/ui/days'
import { Dialog } from '~/shared/ui/Dialog'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { Select } from '~/shared/ui/Select'
import { useToday } from '~/shared/ui/useToday'
import { weekdayOptions } from '~/modules/people/services/weekdays'
import { holidaysIn, leaveDays } from '~/packages/core/leave/leaveDays'
import type { LeavePerson } from './leaveData'
import { LeaveFields, timeColumns, timesOf, useTimesRules } from './LeaveFields'
import { useBalances } from './useBalances'
import { useLeaveRequests } from './useLeaveRequests'

/** How far ahead a home office that comes back goes, where nobody gives its end. */
const recursFor = 365

export function AskForLeave({ person, onClose }: { person: LeavePerson; onClose: () => void }) {
  const { t, i18n } = useTranslation('leave')
  const workspaceId = useWorkspaceId()
  const today = useToday()
  const [id] = useState(() => crypto.randomUUID())
  const { data: policies = [] } = useQuery(leavePoliciesQuery(workspaceId))
  const { data: holidays = [] } = useQuery(holidaysQuery(workspaceId))
  const { submitLeaveRequest: submit } = useLeaveRequests()
  const rules = useTimesRules()
  const form = useForm(
    () => ({ ...timesOf(), leave_type: 'annual' as LeaveType, recurs: false, weekdays: [] as string[] }),
    (values) => ({
      ...rules(values),
      weekdays: values.recurs && values.weekdays.length === 0 && t('noWeekdays', 'Choose the days'),
    }),
  )
  const { values, field, change } = form
  const recurs = values.leave_type === 'wfh' && values.recurs
  const columns = timeColumns(values)
  const end_date =
    recurs && !values.end_date && values.start_date
      ? new Date(Date.parse(values.start_date) + recursFor * 86_400_000).toISOString().slice(0, 10)
      : columns.end_date
  const recurring_pattern = recurs ? { weekdays: values.weekdays.map(Number) } : null
  const workingTime = { workdays: person.workdays, holidays: holidaysIn(holidays, person.country) }
  const days = values.start_date ? leaveDays({ ...columns, end_date, recurring_pattern }, workingTime) : 0
  const policy = policies.find((one) => one.leave_type === values.leave_type)
  const { balancesOf } = useBalances(values.start_date ? Number(values.start_date.slice(0, 4)) : undefined)
  const balance = values.start_date
    ? balancesOf?.(person, values.start_date).find((one) => one.leave_type === values.leave_type)
    : undefined
  const left = balance && balance.total_days > 0 ? balance.remaining_days : undefined
  const needsCertificate = Boolean(policy?.requires_medical_cert && days > (policy.medical_cert_after_days ?? 0))
  const isLate =
    policy?.advance_notice_days &&
    values.start_date &&
    daysBetween(today, values.start_date) < policy.advance_notice_days
  const send = () => {
    if (!form.check()) return
    const request = {
      id,
      leave_type: values.leave_type,
      ...columns,
      end_date,
      recurring_pattern,
      medical_cert_required: needsCertificate,
    }
    submit.mutate(request, { onSuccess: onClose })
  }
  return (
    <Dialog
      title={t('ask', 'Ask for leave')}
      onClose={onClose}
      action={{ label: t('send', 'Send request'), loading: submit.isPending, onClick: send }}
    >
      <div className="grid gap-4 sm:grid-cols-2 sm:*:has-[textarea]:col-span-2">
        <div className="sm:col-span-2">
          <Select {...field('leave_type')} label={t('kind', 'Kind of leave')} options={useTextOptions(leaveTypes)} />
        </div>
        {values.leave_type === 'wfh' && (
          <>
            <div className="flex items-center">
              <Checkbox
                label={t('everyWeek', 'Every week')}
                value={values.recurs}
                onChange={(isOn) => change({ recurs: isOn })}
              />
            </div>
            {values.recurs && (
              <MultiSelect
                {...field('weekdays')}
                label={t('weekdays', 'On these days')}
                options={weekdayOptions(i18n.language)}
              />
            )}
          </>
        )}
        <LeaveFields form={form} recurs={recurs} />
        {/* Its room is kept, so that nothing moves under a finger once a day is chosen. */}
        <div className="grid min-h-11 content-start gap-1 text-sm text-muted-foreground sm:col-span-2">
          {values.start_date && (
            <p className="tnum">
              {t('length', {
                defaultValue_one: '{{days}} working day',
                defaultValue_other: '{{days}} working days',
                count: days,
                days: days.toLocaleString(i18n.language),
              })}
            </p>
          )}
          {left !== undefined && (
            <p className={classes('tnum', days > left && 'text-amber-text')}>
              {days > left
                ? t('tooFew', 'By then you will have {{left}} days of this kind. You are asking for {{days}}', {
                    left: left.toLocaleString(i18n.language),
                    days: days.toLocaleString(i18n.language),
                  })
                : t('byThen', 'By then you will have {{left}} days of this kind', {
                    left: left.toLocaleString(i18n.language),
                  })}
            </p>
          )}
          {isLate && (
            <p className="text-amber-text">
              {t('late', 'This kind of leave is usually requested {{count}} days ahead', {
                count: policy.advance_notice_days ?? 0,
              })}
            </p>
          )}
          {needsCertificate && (
            <p>{t('certificate.wanted', 'A medical certificate is needed. Add it to the request once you have it')}</p>
          )}
        </div>
      </div>
    </Dialog>
  )
}
