import { ChevronDown, ChevronUp, type LucideIcon } from 'lucide-react'
import { useId, useState, type ReactNode } from 'react'
import { classes } from '~/shared/ui/classes'
import { toneClasses, type Tone } from '~/shared/ui/tones'

type Props = {
  title: string
  icon: LucideIcon
  badge: string
  badgeColor: Tone
  defaultOpen?: boolean
  children: ReactNode
}

/** One kind of things, folded to its name and number. */
export function CleanupSection({ title, icon: Icon, badge, badgeColor, defaultOpen = false, children }: Props) {
  const id = useId()
  const [isOpen, setOpen] = useState(defaultOpen)
  const Chevron = isOpen ? ChevronUp : ChevronDown
  return (
    <section className="overflow-hidden rounded-lg border bg-card">
      <button
        type="button"
        aria-expanded={isOpen}
        aria-controls={isOpen ? id : undefined}
        onClick={() => setOpen(!isOpen)}
        className="ring-inset-focus flex min-h-11 w-full items-center gap-2.5 px-4 text-start text-sm hover:bg-hover"
      >
        <Icon size={16} className="shrink-0 text-muted-foreground" aria-hidden />
        <span className="min-w-0 truncate font-semibold">{title}</span>
        <span className={classes('rounded-sm px-1.5 font-mono text-2xs', toneClasses[badgeColor].soft)}>{badge}</span>
        <Chevron size={16} className="ms-auto shrink-0 text-subtle-foreground" aria-hidden />
      </button>
      {isOpen && (
        <div id={id} className="border-t px-4 py-3">
          {children}
        </div>
      )}
    </section>
  )
}
