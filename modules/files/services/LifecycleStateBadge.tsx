import { Archive, CircleDashed, History, Lock, type LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { toneClasses, type Tone } from '~/shared/ui/tones'
import { Tooltip } from '~/shared/ui/Tooltip'
import { fileStates } from './libraryFile'
import { getLifecyclePermissions } from './lifecycle'

type Props = {
  state: string | null | undefined
  size?: 'small' | 'default' | 'large'
  showTooltip?: boolean
}

const sizes = { small: 'h-4.5 px-1.5 text-2xs', default: 'h-5 px-2 text-xs', large: 'h-6 px-2.5 text-sm' }
const icons: Record<string, LucideIcon> = { draft: CircleDashed, outdated: History, obsolete: Lock, archived: Archive }

/** Says that a file is not simply in use, and what that means. */
export function LifecycleStateBadge({ state, size = 'default', showTooltip = true }: Props) {
  const { t } = useTranslation()
  const known = fileStates.find(({ value }) => value === state)
  if (!known || state === 'active') return null
  const Icon = icons[known.value]
  const tone: Tone = known.tone
  const { warningMessage } = getLifecyclePermissions(state, null)
  const badge = (
    <span
      className={classes(
        'inline-flex shrink-0 items-center gap-1 rounded-full font-medium whitespace-nowrap',
        sizes[size],
        toneClasses[tone].soft,
      )}
    >
      {Icon && <Icon size={size === 'small' ? 10 : 12} aria-hidden />}
      {t(known.label.key, known.label.english)}
    </span>
  )
  if (!showTooltip || !warningMessage) return badge
  return (
    <Tooltip text={t(warningMessage.key, warningMessage.english)} side="bottom">
      {badge}
    </Tooltip>
  )
}
