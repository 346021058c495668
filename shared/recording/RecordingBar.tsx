import { Pause, Play, Square } from 'lucide-react'
import { useEffect, useState } from 'react'
import { createPortal } from 'react-dom'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { clockText } from './clockText'
import type { Filming } from './filming'

/** Floats over the page while the screen is filmed; the page can be used and shown meanwhile. */
export function RecordingBar({ pause, resume, stop }: Filming) {
  const { t } = useTranslation('recording')
  const [isPaused, setPaused] = useState(false)
  const [elapsed, setElapsed] = useState(0)
  useEffect(() => {
    if (isPaused) return
    let before = performance.now()
    const timer = setInterval(() => {
      const now = performance.now()
      const passed = now - before
      before = now
      setElapsed((sum) => sum + passed)
    }, 250)
    return () => clearInterval(timer)
  }, [isPaused])
  const turn = () => {
    if (isPaused) resume()
    else pause()
    setPaused(!isPaused)
  }
  return createPortal(
    // Whoever reads by ear finds it beside an open dialog, too.
    <div
      aria-live="polite"
      data-stays-in-reach
      className="pointer-events-none fixed inset-x-0 bottom-20 z-toast flex justify-center px-4"
    >
      <div className="on-ink pointer-events-auto flex animate-pop items-center gap-2 rounded-lg py-1.5 ps-4 pe-1.5 text-sm shadow-lg">
        <span className={classes('size-2 rounded-full bg-red', isPaused ? 'opacity-50' : 'animate-skeleton')} />
        <span>{isPaused ? t('paused', 'Paused') : t('recording', 'Recording')}</span>
        <span aria-live="off" className="tnum min-w-10 text-muted-foreground">
          {clockText(elapsed)}
        </span>
        <IconButton
          icon={isPaused ? Play : Pause}
          label={isPaused ? t('resume', 'Go on recording') : t('pause', 'Pause')}
          onClick={turn}
        />
        <Button variant="primary" icon={Square} onClick={stop}>
          {t('stop', 'Stop')}
        </Button>
      </div>
    </div>,
    document.body,
  )
}
