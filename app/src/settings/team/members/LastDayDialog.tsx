import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Member } from '~/packages/core/people/membersData'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { useToday } from '~/shared/ui/useToday'
import { lastDay } from '~/shared/ui/lastDay'

type Props = { members: Member[]; isSaving: boolean; onSave: (day: string | null) => void; onClose: () => void }

/** Until when people belong to the workspace: a temp, a student, a colleague who leaves. */
export function LastDayDialog({ members, isSaving, onSave, onClose }: Props) {
  const { t } = useTranslation('ui-settings')
  const [first, ...others] = members
  const [day, setDay] = useState(others.length === 0 && first ? lastDay(first.access_ends_at) : null)
  return (
    <Dialog
      size="sm"
      title={
        others.length === 0
          ? t('team.lastDayOf', '{{name}}’s last day', { name: first?.display_name })
          : t('team.lastDayOfMany', 'Last day of {{count}} people', { count: members.length })
      }
      text={t('team.lastDayText', 'Access ends after this day. Leave it empty for no end date.')}
      onClose={onClose}
      action={{ label: t('common:saveAlone', 'Save'), loading: isSaving, onClick: () => onSave(day) }}
    >
      <DatePicker label={t('team.lastDay', 'Last day')} value={day} onChange={setDay} min={useToday()} />
    </Dialog>
  )
}
