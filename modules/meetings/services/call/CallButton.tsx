import type { LucideIcon } from 'lucide-react'
import type { ComponentProps } from 'react'
import { classes } from '~/shared/ui/classes'
import { Tooltip } from '~/shared/ui/Tooltip'

type Props = Omit<ComponentProps<'button'>, 'className' | 'children' | 'title'> & {
  icon: LucideIcon
  label: string
  shortcut?: string
  /** "off" for what others miss, such as the microphone; "active" for what goes on. */
  state?: 'off' | 'active'
}

const looks = {
  off: 'bg-red-soft text-red-text',
  active: 'bg-primary-soft text-primary-text',
  usual: 'bg-muted text-foreground hover:bg-raised',
}

/** One of the large buttons of a call. */
export function CallButton({ icon: Icon, label, shortcut, state, ...button }: Props) {
  return (
    <Tooltip text={label} shortcut={shortcut} side="top">
      <button
        type="button"
        aria-label={label}
        {...button}
        className={classes(
          'relative inline-flex size-13 shrink-0 items-center justify-center rounded-lg transition-colors duration-fast disabled:opacity-50 md:size-11',
          looks[state ?? 'usual'],
        )}
      >
        <Icon size={20} aria-hidden />
      </button>
    </Tooltip>
  )
}
