import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import type { Member } from '~/packages/core/people/membersData'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { useToday } from '~/shared/ui/useToday'
import { endOfDay, lastDay } from './lastDay'

type Props = { member: Member; isSaving: boolean; onSave: (endsAt: string | null) => void; onClose: () => void }

/** Until when somebody belongs to the workspace: a temp, a student, a colleague who leaves. */
export function LastDayDialog({ member, isSaving, onSave, onClose }: Props) {
  const { t } = useTranslation('ui-settings')
  const [day, setDay] = useState(lastDay(member.access_ends_at))
  return (
    <Dialog
      size="sm"
      title={t('team.lastDayOf', '{{name}}’s last day', { name: member.display_name })}
      text={t('team.lastDayText', 'Access ends after this day. Leave it empty for no end date.')}
      onClose={onClose}
      action={{
        label: t('common:saveAlone', 'Save'),
        loading: isSaving,
        onClick: () => onSave(day && endOfDay(day)),
      }}
    >
      <DatePicker label={t('team.lastDay', 'Last day')} value={day} onChange={setDay} min={useToday()} />
    </Dialog>
  )
}
