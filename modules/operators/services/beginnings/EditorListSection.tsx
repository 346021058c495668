import type { ReactNode } from 'react'

type Props = {
  title: string
  /** How many there are. */
  badge?: number
  /** Stands there when there are none; without it the section is left out. */
  empty?: string
  controls?: ReactNode
  children: ReactNode
}

export function EditorListSection({ title, badge = 0, empty, controls, children }: Props) {
  if (badge === 0 && !empty) return null
  return (
    <section aria-label={title} className="mt-6 first:mt-0">
      <header className="mb-2 flex min-h-8 items-center gap-2">
        <h2 className="min-w-0 flex-1 text-sm font-semibold">
          {title} <span className="font-normal text-muted-foreground">({badge})</span>
        </h2>
        {controls}
      </header>
      {badge > 0 ? (
        children
      ) : (
        <p className="rounded-md border border-dashed px-4 py-6 text-center text-sm text-muted-foreground">{empty}</p>
      )}
    </section>
  )
}
