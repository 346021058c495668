import type { ReactNode } from 'react'

/** A part of the properties, under its name. */
export function SideSection({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="grid gap-2 border-b px-4 py-3">
      <h3 className="flex h-6 items-center text-sm font-semibold">{title}</h3>
      {children}
    </section>
  )
}
