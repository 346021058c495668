import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { Combobox } from '~/shared/ui/Combobox'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { asTone } from '~/shared/ui/tones'
import { writeShift } from '~/modules/people/roster/roster'
import { useRosterMutations } from '~/modules/people/roster/useRoster'
import type { RosterWeek } from '~/modules/people/roster/useRosterWeek'

type Props = { day: string; week: RosterWeek; onClose: () => void }

/** A shift for somebody, chosen from lists. */
export function AssignDialog({ day, week, onClose }: Props) {
  const { t } = useTranslation('roster')
  const { assign } = useRosterMutations()
  const shifts = week.shifts.data?.filter(({ is_active }) => is_active) ?? []
  const form = useForm(
    {
      person: null as string | null,
      shift: shifts.length === 1 ? (shifts[0]?.id ?? null) : null,
      date: day as string | null,
    },
    ({ person, shift, date }) => ({
      person: !person && t('personless', 'Choose who works'),
      shift: !shift && t('shiftless', 'Choose a shift'),
      date: !date && t('dateless', 'Choose a day'),
    }),
  )
  const store = async () => {
    const { person, date } = form.values
    const shift = shifts.find(({ id }) => id === form.values.shift)
    if (!form.check() || !person || !date || !shift) return
    await assign.mutateAsync({ employee_id: person, date, shift })
    onClose()
  }
  return (
    <Dialog
      title={t('assign', 'Assign shift')}
      size="sm"
      onClose={onClose}
      action={{
        label: t('assign', 'Assign shift'),
        loading: assign.isPending,
        onClick: () => void store().catch(() => undefined),
      }}
    >
      <div className="grid gap-4">
        <Combobox
          {...form.field('person')}
          required
          label={t('person', 'Person')}
          options={(week.people.data ?? []).map(({ employee_id, name, avatar_url }) => ({
            value: employee_id,
            label: name,
            face: { url: avatar_url },
          }))}
        />
        <Select
          {...form.field('shift')}
          required
          label={t('shift', 'Shift')}
          options={shifts.map((shift) => ({
            value: shift.id,
            label: shift.name,
            tone: asTone(shift.color),
            note: writeShift(shift),
          }))}
        />
        <DatePicker {...form.field('date')} required label={t('day', 'Day')} />
      </div>
    </Dialog>
  )
}
