import { useEffect, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '~/shared/ui/Button'

type Props = { startedAt: number; onCancel: () => void; onStop: () => void }

const clock = (seconds: number) => `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`

/** In the place of the tools while somebody speaks. */
export function RecordingBar({ startedAt, onCancel, onStop }: Props) {
  const { t } = useTranslation('chat')
  const [elapsed, setElapsed] = useState(0)
  useEffect(() => {
    const timer = setInterval(() => setElapsed(Math.floor((Date.now() - startedAt) / 1000)), 250)
    return () => clearInterval(timer)
  }, [startedAt])
  return (
    <div className="flex h-9 items-center gap-2 px-3 pb-2 text-sm">
      <span className="size-2 animate-skeleton rounded-full bg-red" />
      <output>{t('dockComposer.recording', 'Recording')}</output>
      <span className="tnum flex-1 text-muted-foreground">{clock(elapsed)}</span>
      <Button size="sm" variant="ghost" onClick={onCancel}>
        {t('cancel', 'Cancel')}
      </Button>
      <Button size="sm" variant="primary" onClick={onStop}>
        {t('dockComposer.stopAndSendShort', 'Stop & send')}
      </Button>
    </div>
  )
}
