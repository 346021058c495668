import { Timer } from 'lucide-react'
import { Suspense } from 'react'
import { atMost, languageToBe, textsHere } from '~/packages/core/languages/loadLanguage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { Popover } from '~/shared/ui/Popover'
import { Elapsed } from './Elapsed'
import { useKeepsHours } from './useKeepsHours'
import { useNoteSite } from './useNoteSite'
import { useRecordWorkLocation } from './useRecordWorkLocation'
import { useTimer } from './useTimer'

const TimerPanel = lazyPart(async () => {
  const [file] = await Promise.all([import('./TimerPanel'), atMost(textsHere(languageToBe(), 'time'))])
  return file.TimerPanel
})

/** The timer in the frame, for people who record their hours, and for everybody who has one running. */
export function TimerButton() {
  const { t } = useTranslation('nav')
  const { timer } = useTimer()
  useRecordWorkLocation(timer !== undefined)
  useNoteSite(timer)
  const keepsHours = useKeepsHours()
  if (!timer && !keepsHours) return null
  const label = t('timer', 'Timer')
  return (
    <Popover
      align="end"
      label={label}
      trigger={
        timer ? (
          <button
            type="button"
            className="touch-target relative inline-flex h-8 items-center gap-1.5 rounded-md bg-hover px-2 text-sm font-medium hover:bg-pressed"
          >
            <Timer size={16} aria-hidden className="text-green-text" />
            <Elapsed since={timer.start_time} />
            <span className="sr-only">{t('timerRuns', 'Timer, running')}</span>
          </button>
        ) : (
          <IconButton icon={Timer} iconSize={18} label={label} />
        )
      }
    >
      <Suspense fallback={null}>
        <TimerPanel />
      </Suspense>
    </Popover>
  )
}
