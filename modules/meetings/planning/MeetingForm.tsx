import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { Button } from '~/shared/ui/Button'
import { ConfirmDialog } from '~/shared/ui/ConfirmDialog'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { TimeField } from '~/shared/ui/TimeField'
import { meetingProblems, spanOf, startAt, type MeetingPlan } from './meetings'
import { useMeetingChanges } from './useMeetingChanges'

type Props = { id: string; plan: MeetingPlan; isNew: boolean; onClose: () => void }

/** The host plans a meeting, changes it, or calls it off. */
export function MeetingForm({ id, plan: first, isNew, onClose }: Props) {
  const { t, i18n } = useTranslation('essentials')
  const { save, cancel } = useMeetingChanges()
  const userId = useUserId()
  const colleagues = useWorkspacePeople().filter((person) => person.id !== userId)
  const [plan, setPlan] = useState(first)
  const [isTried, setTried] = useState(false)
  const [isCallingOff, setCallingOff] = useState(false)
  const problems = isTried ? meetingProblems(plan) : {}
  const change = (changes: Partial<MeetingPlan>) => setPlan({ ...plan, ...changes })
  const untimed = t('meetings.timeMissing', 'Enter a time')

  const submit = () => {
    setTried(true)
    if (Object.keys(meetingProblems(plan)).length > 0) return
    const planned = () => {
      onClose()
      const start = spanOf(plan)?.start
      const text = start?.toLocaleString(i18n.language, { dateStyle: 'full', timeStyle: 'short' })
      if (isNew) showToast({ title: t('meetings.planned', 'Meeting planned'), text })
    }
    save.mutate({ id, plan }, { onSuccess: planned })
  }

  if (isCallingOff) {
    return (
      <ConfirmDialog
        title={t('meetings.callOffTitle', 'Call off {{title}}?', { title: first.title })}
        text={t('meetings.callOffText', 'It is removed from everyone’s calendar, and they are told.')}
        action={t('meetings.callOff', 'Call off')}
        loading={cancel.isPending}
        onConfirm={() => cancel.mutate(id, { onSuccess: onClose })}
        onClose={() => setCallingOff(false)}
      />
    )
  }
  return (
    <Dialog
      title={isNew ? t('meetings.newTitle', 'New Meeting') : t('meetings.editTitle', 'Edit meeting')}
      action={{
        label: isNew ? t('meetings.create', 'Create meeting') : t('common:saveChanges', 'Save changes'),
        onClick: submit,
        loading: save.isPending,
      }}
      footer={
        !isNew && (
          <Button variant="ghost" onClick={() => setCallingOff(true)}>
            {t('meetings.callOff', 'Call off')}
          </Button>
        )
      }
      onClose={onClose}
    >
      <div className="grid grid-cols-2 gap-4 sm:grid-cols-4">
        <div className="col-span-full">
          <TextField
            label={t('meetings.title', 'Title')}
            required
            autoComplete="off"
            value={plan.title}
            onChange={(title) => change({ title })}
            problem={problems.title && t('meetings.titleMissing', 'Give the meeting a title')}
          />
        </div>
        <div className="col-span-2">
          <DatePicker
            label={t('meetings.day', 'Day')}
            required
            value={plan.day}
            onChange={(day) => change({ day })}
            problem={problems.day && t('meetings.dayMissing', 'Choose a day')}
          />
        </div>
        <TimeField
          label={t('meetings.from', 'From')}
          required
          value={plan.from}
          onChange={(from) => setPlan(startAt(plan, from))}
          problem={problems.from && untimed}
        />
        <TimeField
          label={t('meetings.until', 'Until')}
          required
          value={plan.until}
          onChange={(until) => change({ until })}
          problem={
            problems.until && (problems.until === 'wrong' ? t('meetings.tooShort', 'Ends before it starts') : untimed)
          }
        />
        <div className="col-span-full">
          <PersonPicker
            multiple
            label={t('meetings.people', 'People')}
            people={colleagues}
            value={plan.people}
            onChange={(people) => change({ people })}
          />
        </div>
        <div className="col-span-full">
          <TextField
            label={t('meetings.place', 'Place or link')}
            autoComplete="off"
            value={plan.place}
            onChange={(place) => change({ place })}
          />
        </div>
      </div>
    </Dialog>
  )
}
