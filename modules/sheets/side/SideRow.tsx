import type { ReactNode } from 'react'

/** A control behind its name, in line with the switches around it. */
export function SideRow({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div className="flex items-center justify-between gap-4 text-sm">
      <span aria-hidden>{label}</span>
      <div className="w-40 shrink-0">{children}</div>
    </div>
  )
}
