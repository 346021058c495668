import { Pause, Play, Square } from 'lucide-react'
import type { ReactNode } from 'react'
import { createPortal } from 'react-dom'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { clockText } from './clockText'

type Props = {
  isPaused: boolean
  /** In milliseconds. */
  elapsed: number
  onTurn: () => void
  onStop: () => void
  /** After the time: how loud it is, and what else can be done. */
  children?: ReactNode
  /** What is open above the bar. */
  above?: ReactNode
}

/** The bar of whatever is being recorded, over every page. */
export function RecordingBarFrame({ isPaused, elapsed, onTurn, onStop, children, above }: Props) {
  const { t } = useTranslation('recording')
  return createPortal(
    // Whoever reads by ear finds it beside an open dialog, too.
    <div
      aria-live="polite"
      data-stays-in-reach
      className="pointer-events-none fixed inset-x-0 bottom-[max(5rem,calc(1.5rem+var(--shell-tabbar-h,0px)))] z-toast flex flex-col items-center gap-2 px-4"
    >
      {above}
      <div className="on-ink pointer-events-auto flex max-w-full animate-pop items-center gap-2 rounded-lg py-1.5 ps-4 pe-1.5 text-sm shadow-lg">
        <span
          className={classes('size-2 shrink-0 rounded-full bg-red', isPaused ? 'opacity-50' : 'animate-skeleton')}
        />
        <span className={children ? 'max-sm:sr-only' : undefined}>
          {isPaused ? t('paused', 'Paused') : t('recording', 'Recording')}
        </span>
        <span aria-live="off" className="tnum min-w-10 text-muted-foreground">
          {clockText(elapsed)}
        </span>
        {children}
        <IconButton
          icon={isPaused ? Play : Pause}
          label={isPaused ? t('resume', 'Continue recording') : t('pause', 'Pause')}
          onClick={onTurn}
        />
        <Button variant="primary" icon={Square} loading={false} onClick={onStop}>
          {t('stop', 'Stop')}
        </Button>
      </div>
    </div>,
    document.body,
  )
}
