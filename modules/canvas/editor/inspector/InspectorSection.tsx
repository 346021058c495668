import type { ReactNode } from 'react'
import { CountBadge } from '~/shared/ui/CountBadge'

type Props = {
  title: string
  /** How much of it is on. */
  count?: number
  /** Small buttons beside the title. */
  actions?: ReactNode
  children?: ReactNode
}

/** One that has nothing to say and nothing to do, as for those who only look, does not show. */
export function InspectorSection({ title, count = 0, actions, children }: Props) {
  if (!actions && !children) return null
  return (
    <section data-property={title} className="border-b px-4 py-3">
      <div className="flex h-7 items-center gap-1">
        <h3 className="flex min-w-0 flex-1 items-center gap-1.5 truncate text-sm font-semibold">
          {title}
          {count > 0 && <CountBadge count={count} />}
        </h3>
        {actions}
      </div>
      {children && <div className="mt-2 grid gap-2">{children}</div>}
    </section>
  )
}
