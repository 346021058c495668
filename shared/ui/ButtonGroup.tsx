import type { ReactNode } from 'react'

type Props = {
  /** What the buttons do together, for screen readers. */
  label: string
  children: ReactNode
}

/** Buttons that belong to one thing, joined at their edges. */
export function ButtonGroup({ label, children }: Props) {
  return (
    <div
      role="group"
      aria-label={label}
      className="isolate inline-flex shrink-0 [&>*:focus-visible]:z-sticky [&>*:not(:first-child)]:-ms-px [&>*:not(:first-child)]:rounded-s-none [&>*:not(:last-child)]:rounded-e-none"
    >
      {children}
    </div>
  )
}
