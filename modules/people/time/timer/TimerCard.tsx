import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Card } from '~/shared/ui/Card'
import { timeAddress } from '~/modules/people/time/timeData'
import { TimerPanel } from './TimerPanel'
import { useKeepsHours } from './useKeepsHours'
import { useTimer } from './useTimer'

/** The timer in My HR, for people who record their hours. */
export function TimerCard() {
  const { t } = useTranslation('time')
  const { timer } = useTimer()
  const keepsHours = useKeepsHours()
  if (!timer && !keepsHours) return null
  return (
    <Card title={t('timer', 'Timer')} open={{ href: timeAddress, label: t('openTime', 'Open My time') }}>
      <div className="px-4 pb-4">
        <TimerPanel />
      </div>
    </Card>
  )
}
