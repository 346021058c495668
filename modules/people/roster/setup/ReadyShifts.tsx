import { CalendarRange } from 'lucide-react'
import { useRows } from '~/modules/people/services/useRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { shiftPresets, shortCodeOf } from '~/modules/people/roster/roster'

/** The first shifts of a workspace, all made by one click. */
export function ReadyShifts() {
  const { t } = useTranslation('roster')
  const { save } = useRows('workforce_shifts')
  const names = {
    Early: t('preset.early', 'Early'),
    Late: t('preset.late', 'Late'),
    Night: t('preset.night', 'Night'),
    Day: t('preset.day', 'Day'),
  }
  const make = () =>
    save.mutate({
      row: shiftPresets.map(({ name, color, startTime, endTime, breakMinutes }) => ({
        id: crypto.randomUUID(),
        name: names[name],
        short_code: shortCodeOf(names[name]),
        color,
        start_time: startTime,
        end_time: endTime,
        break_duration_minutes: breakMinutes,
      })),
    })
  return (
    <EmptyState
      icon={CalendarRange}
      title={t('empty', 'No shifts yet')}
      text={t('ready', 'Start with Early, Late, Night and Day, and change their times whenever you like')}
      actions={
        <Button variant="primary" loading={save.isPending} onClick={make}>
          {t('useReady', 'Use these shifts')}
        </Button>
      }
    />
  )
}
