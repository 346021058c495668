import type { ReactNode } from 'react'

type Props = { title: string; actions?: ReactNode; children: ReactNode }

/** Elements of one kind, under their name. */
export const ElementGroup = ({ title, actions, children }: Props) => (
  <section className="pt-4">
    <div className="flex min-h-6 items-center gap-1 pb-1">
      <h3 className="flex-1 text-xs font-medium text-muted-foreground">{title}</h3>
      {actions}
    </div>
    {children}
  </section>
)
