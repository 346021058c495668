import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Card } from '~/shared/ui/Card'
import { timeAddress } from '~/modules/people/time/timeData'
import { TimerPanel } from './TimerPanel'

/** The timer in My HR. */
export function TimerCard() {
  const { t } = useTranslation('time')
  return (
    <Card title={t('timer', 'Timer')} open={{ href: timeAddress, label: t('openTime', 'Open My time') }}>
      <div className="px-4 pb-4">
        <TimerPanel />
      </div>
    </Card>
  )
}
