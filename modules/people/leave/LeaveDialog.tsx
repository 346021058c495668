import { useState } from 'react'
import { leaveTypes, type LeaveType } from '~/modules/people/services/leaveTypes'
import { weekdayOptions } from '~/modules/people/services/weekdays'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Combobox } from '~/shared/ui/Combobox'
import { Dialog } from '~/shared/ui/Dialog'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { Select } from '~/shared/ui/Select'
import type { LeavePerson, NewLeave } from './leaveData'
import { LeaveFactLines } from './LeaveFactLines'
import { LeaveFields, timeColumns, timesOf, useTimesRules } from './LeaveFields'
import { useLeaveFacts } from './useLeaveFacts'

/** How far ahead a home office that comes back goes, where nobody gives its end. */
const recursFor = 365

type Props = {
  title: string
  action: string
  /** Whose leave it is. */
  person: LeavePerson | undefined
  /** Others for whom it can be written down. */
  others?: LeavePerson[]
  isSending: boolean
  onSend: (leave: NewLeave, employeeId: string) => void
  onClose: () => void
}

/** The days and the kind of a leave, with what they mean for whoever takes it. */
export function LeaveDialog({ title, action, person, others, isSending, onSend, onClose }: Props) {
  const { t, i18n } = useTranslation('leave')
  const [id] = useState(() => crypto.randomUUID())
  const rules = useTimesRules()
  const form = useForm(
    () => ({
      ...timesOf(),
      employee_id: person?.employee_id ?? null,
      leave_type: 'annual' as LeaveType,
      recurs: false,
      weekdays: [] as string[],
    }),
    (values) => ({
      ...rules(values),
      employee_id: !values.employee_id && t('nobodyChosen', 'Choose a person'),
      weekdays: values.recurs && values.weekdays.length === 0 && t('noWeekdays', 'Choose the days'),
    }),
  )
  const { values, field, change } = form
  const recurs = values.leave_type === 'wfh' && values.recurs
  const columns = timeColumns(values)
  const leave = {
    leave_type: values.leave_type,
    ...columns,
    end_date:
      recurs && !values.end_date && values.start_date
        ? new Date(Date.parse(values.start_date) + recursFor * 86_400_000).toISOString().slice(0, 10)
        : columns.end_date,
    recurring_pattern: recurs ? { weekdays: values.weekdays.map(Number) } : null,
  }
  const whose = others?.find(({ employee_id }) => employee_id === values.employee_id) ?? person
  const facts = useLeaveFacts(whose, leave)
  const send = () => {
    if (!form.check() || !values.employee_id) return
    onSend({ ...leave, id, medical_cert_required: facts.needsCertificate }, values.employee_id)
  }
  return (
    <Dialog title={title} onClose={onClose} action={{ label: action, loading: isSending, onClick: send }}>
      <div className="grid gap-4 sm:grid-cols-2 sm:*:has-[textarea]:col-span-2">
        {others && (
          <Combobox
            {...field('employee_id')}
            required
            label={t('person', 'Person')}
            options={others.map(({ employee_id, name, avatar_url }) => ({
              value: employee_id,
              label: name,
              face: { url: avatar_url },
            }))}
          />
        )}
        <div className={others ? undefined : 'sm:col-span-2'}>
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
        <LeaveFields form={form} recurs={recurs} isOther={others !== undefined} />
        {/* Its room is kept, so that nothing moves under a finger once a day is chosen. */}
        <div className="grid min-h-11 content-start gap-1 text-sm text-muted-foreground sm:col-span-2">
          {values.start_date && <LeaveFactLines facts={facts} isOther={others !== undefined} />}
        </div>
      </div>
    </Dialog>
  )
}
