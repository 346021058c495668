import type { ReactNode } from 'react'

type Props = { title: string; /** Small buttons beside the title. */ actions?: ReactNode; children?: ReactNode }

export function InspectorSection({ title, actions, children }: Props) {
  return (
    <section className="border-b px-4 py-3">
      <div className="flex h-7 items-center gap-1">
        <h3 className="min-w-0 flex-1 truncate text-sm font-semibold">{title}</h3>
        {actions}
      </div>
      {children && <div className="mt-2 grid gap-2">{children}</div>}
    </section>
  )
}
