import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Member } from '~/packages/core/people/membersData'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { endOfDay, lastDay, lastTime } from '~/shared/ui/lastDay'
import { TimeField } from '~/shared/ui/TimeField'
import { useToday } from '~/shared/ui/useToday'

type Props = { members: Member[]; isSaving: boolean; onSave: (endsAt: string | null) => void; onClose: () => void }

/** Until when people belong to the workspace: a temp, a student, a colleague who leaves. */
export function LastDayDialog({ members, isSaving, onSave, onClose }: Props) {
  const { t } = useTranslation('ui-settings')
  const [first, ...others] = members
  const known = others.length === 0 && first ? first.access_ends_at : null
  const [day, setDay] = useState(lastDay(known))
  const [time, setTime] = useState(lastTime(known))
  return (
    <Dialog
      size="sm"
      title={
        others.length === 0
          ? t('team.lastDayOf', '{{name}}’s last day', { name: first?.display_name })
          : t('team.lastDayOfMany', 'Last day of {{count}} people', { count: members.length })
      }
      text={t(
        'team.lastDayText',
        'Access ends after this day, or at a time on it. Leave the day empty for no end date.',
      )}
      onClose={onClose}
      action={{
        label: t('common:saveAlone', 'Save'),
        loading: isSaving,
        onClick: () => onSave(day && endOfDay(day, time)),
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <DatePicker label={t('team.lastDay', 'Last day')} value={day} onChange={setDay} min={useToday()} />
        <TimeField label={t('team.lastTime', 'Time')} value={time} onChange={setTime} disabled={!day} />
      </div>
    </Dialog>
  )
}
