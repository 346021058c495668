import type { LucideIcon } from 'lucide-react'

type Props = { icon: LucideIcon; label: string; value: string }

export function StatTile({ icon: Icon, label, value }: Props) {
  return (
    <div className="rounded-lg bg-muted px-3 py-2.5">
      <dt className="flex items-center gap-1.5 text-xs text-muted-foreground">
        <Icon size={14} aria-hidden />
        {label}
      </dt>
      <dd className="heading tnum mt-1 text-xl">{value}</dd>
    </div>
  )
}
