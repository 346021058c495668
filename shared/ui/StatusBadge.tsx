import type { LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from './classes'
import { describeStatus } from './statuses'
import { toneClasses, type Tone } from './tones'

type Props = {
  /** As the record holds it: "in_progress". */
  status: string
  /** Replaces the word of the status. */
  label?: string
  /** Replaces the colour that the status has everywhere. */
  variant?: Tone
  size?: 'sm' | 'md'
  showDot?: boolean
  /** In place of the dot. */
  icon?: LucideIcon
}

export function StatusBadge({ status, label, variant, size = 'sm', showDot = true, icon: Icon }: Props) {
  const { t } = useTranslation('common')
  const known = describeStatus(status)
  const tone = toneClasses[variant ?? known.tone]
  return (
    <span
      className={classes(
        'inline-flex shrink-0 items-center gap-1.5 rounded-full font-medium whitespace-nowrap',
        size === 'sm' ? 'h-5 pe-2 text-xs' : 'h-6 pe-2.5 text-sm',
        showDot ? 'ps-1.5' : 'ps-2',
        tone.soft,
      )}
    >
      {Icon ? (
        <Icon size={12} aria-hidden />
      ) : (
        showDot && <span className={classes('size-1.5 rounded-full', tone.solid)} />
      )}
      {label ?? (known.label ? t(known.label.key, known.label.english) : known.words)}
    </span>
  )
}
