import { Plus } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '~/shared/ui/Button'

type Props = {
  title: string
  /** What changes the part as a whole, in its head. */
  tools?: ReactNode
  add?: { label: string; onClick: () => void }
  children: ReactNode
}

/** A part of a record's page, with the way to add to it. */
export function PageSection({ title, tools, add, children }: Props) {
  return (
    <section aria-label={title}>
      <div className="mb-2 flex min-h-8 flex-wrap items-center gap-2">
        <h2 className="min-w-32 flex-1 text-base font-semibold">{title}</h2>
        {tools}
        {add && (
          <Button size="sm" variant="ghost" icon={Plus} onClick={add.onClick}>
            {add.label}
          </Button>
        )}
      </div>
      {children}
    </section>
  )
}

export const EmptyLine = ({ children }: { children: ReactNode }) => (
  <p className="text-sm text-muted-foreground">{children}</p>
)
