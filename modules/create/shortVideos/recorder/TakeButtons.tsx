import { Pause, Play, RotateCcw, type LucideIcon } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { clockText } from '~/shared/recording/clockText'
import { classes } from '~/shared/ui/classes'
import type { Taking } from './useTaking'

type Props = { taking: Taking; onToggle: () => void; onAgain: () => void }

/** One red button, and beside it what can be done with a take that is under way. */
export function TakeButtons({ taking, onToggle, onAgain }: Props) {
  const { t } = useTranslation('glinto')
  const { phase } = taking
  const main = useRef<HTMLButtonElement>(null)
  // Space belongs to it again, whatever was pressed before.
  useEffect(() => main.current?.focus({ preventScroll: true }), [phase])
  const isTaking = phase === 'running' || phase === 'paused'
  return (
    <div className="flex items-center justify-center gap-9">
      {isTaking && <SideButton icon={RotateCcw} label={t('recorder.again', 'Record again')} onClick={onAgain} />}
      <button
        ref={main}
        type="button"
        aria-label={phase === 'ready' ? t('recorder.record', 'Record') : t('recorder.stop', 'Stop')}
        // The second half of a double click would end what the first began.
        onClick={({ detail }) => detail < 2 && onToggle()}
        className="flex size-19 items-center justify-center rounded-full border-[3px] border-white"
      >
        <span
          className={classes(
            'bg-destructive transition-[border-radius] duration-base',
            phase === 'ready' ? 'size-15.5 rounded-full' : 'size-7.5 rounded-sm',
          )}
        />
      </button>
      {isTaking &&
        (phase === 'paused' ? (
          <SideButton icon={Play} label={t('recorder.resume', 'Resume')} onClick={taking.resume} />
        ) : (
          <SideButton icon={Pause} label={t('recorder.pause', 'Pause')} onClick={taking.pause} />
        ))}
    </div>
  )
}

const SideButton = ({ icon: Icon, label, onClick }: { icon: LucideIcon; label: string; onClick: () => void }) => (
  <button
    type="button"
    onClick={onClick}
    className="flex w-20 flex-col items-center gap-1.5 text-xs font-medium text-white"
  >
    <span className="flex size-11 items-center justify-center rounded-full bg-white/18">
      <Icon size={20} strokeWidth={1.5} aria-hidden />
    </span>
    {label}
  </button>
)

/** Written to the page by itself, so that nothing else is drawn while somebody speaks. */
export function TakeClock({ taking }: { taking: Taking }) {
  const { t } = useTranslation('recording')
  const shown = useRef<HTMLSpanElement>(null)
  const { phase, elapsed } = taking
  const read = useRef(elapsed)
  useEffect(() => {
    const write = () => {
      if (shown.current) shown.current.textContent = clockText(read.current())
    }
    write()
    const timer = setInterval(write, 250)
    return () => clearInterval(timer)
  }, [phase])
  if (phase !== 'running' && phase !== 'paused') return null
  return (
    <>
      <span className={classes('size-2 rounded-full bg-red', phase === 'paused' && 'opacity-50')} />
      <span className="sr-only">{phase === 'paused' ? t('paused', 'Paused') : t('recording', 'Recording')}</span>
      <span ref={shown} />
    </>
  )
}
