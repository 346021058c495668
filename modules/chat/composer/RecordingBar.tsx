import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { clockText } from '~/shared/recording/clockText'
import { Button } from '~/shared/ui/Button'

type Props = { startedAt: number; onCancel: () => void; onStop: () => void }

/** In the place of the tools while somebody speaks. */
export function RecordingBar({ startedAt, onCancel, onStop }: Props) {
  const { t } = useTranslation('chat')
  const [elapsed, setElapsed] = useState(0)
  useEffect(() => {
    const timer = setInterval(() => setElapsed(Date.now() - startedAt), 250)
    return () => clearInterval(timer)
  }, [startedAt])
  return (
    <div className="flex h-9 items-center gap-2 px-3 pb-2 text-sm">
      <span className="size-2 animate-skeleton rounded-full bg-red" />
      <output>{t('dockComposer.recording', 'Recording')}</output>
      <span className="tnum flex-1 text-muted-foreground">{clockText(elapsed)}</span>
      <Button size="sm" variant="ghost" onClick={onCancel}>
        {t('cancel', 'Cancel')}
      </Button>
      <Button size="sm" variant="primary" loading={false} onClick={onStop}>
        {t('dockComposer.stopAndSendShort', 'Stop & send')}
      </Button>
    </div>
  )
}
