import { Plus } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '~/shared/ui/Button'

type Props = { title: string; add?: { label: string; onClick: () => void }; children: ReactNode }

/** A part of a record's page, with the way to add to it. */
export function PageSection({ title, add, children }: Props) {
  return (
    <section aria-label={title}>
      <div className="mb-2 flex h-8 items-center gap-2">
        <h2 className="flex-1 text-base font-semibold">{title}</h2>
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
