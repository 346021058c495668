import { Plus } from 'lucide-react'
import type { ReactNode } from 'react'
import { CountBadge } from '~/shared/ui/CountBadge'
import { IconButton } from '~/shared/ui/IconButton'

type Props = {
  title: string
  count?: number
  /** "Add person" */
  add?: { label: string; onClick: () => void }
  children?: ReactNode
}

/** A group in the side panel of a record: its people, its deals, its files. */
export function SideCard({ title, count, add, children }: Props) {
  return (
    <section aria-label={title} className="border-t px-5 py-4">
      <div className="flex h-7 items-center gap-2">
        <h2 className="text-sm font-semibold">{title}</h2>
        {count !== undefined && <CountBadge count={count} />}
        <span className="flex-1" />
        {add && <IconButton icon={Plus} size="sm" label={add.label} onClick={add.onClick} />}
      </div>
      {children}
    </section>
  )
}
