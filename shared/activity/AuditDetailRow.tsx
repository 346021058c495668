import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { classes } from '~/shared/ui/classes'

type Props = {
  /** A text, or the name of a field: "ip_address" reads "Ip Address". */
  label: string
  value: ReactNode
  icon?: LucideIcon
  /** For ids and addresses. */
  isFixed?: boolean
}

const readable = (label: string) =>
  label.includes('_') ? label.replaceAll('_', ' ').replace(/(^|\s)\S/g, (start) => start.toUpperCase()) : label

/** One line of what is known about an event. */
export function AuditDetailRow({ label, value, icon: Icon, isFixed = false }: Props) {
  return (
    <div className="grid min-h-8 grid-cols-[112px_1fr] items-start gap-2 py-1.5 text-sm">
      <dt className="flex items-center gap-1.5 text-muted-foreground">
        {Icon && <Icon size={14} aria-hidden className="shrink-0" />}
        {readable(label)}
      </dt>
      <dd className={classes('min-w-0 wrap-anywhere', isFixed && 'font-mono text-xs leading-5')}>{value}</dd>
    </div>
  )
}
