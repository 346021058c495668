import type { ReactNode } from 'react'

type Props = {
  /** The search field, then the filters. */
  children: ReactNode
  /** "Display", at the end of the row. */
  end?: ReactNode
}

/** The row of small controls above a table or a board; it scrolls sideways where it has no room. */
export function FilterBar({ children, end }: Props) {
  return (
    <div className="flex shrink-0 items-center gap-2 overflow-x-auto bg-[var(--ground,hsl(var(--background)))] px-(--part-margin,1rem) py-2 [scrollbar-width:none] [&>*]:shrink-0 max-md:sticky max-md:top-0 max-md:z-sticky md:px-(--part-margin,1.5rem)">
      {children}
      <span className="flex-1" />
      {end}
    </div>
  )
}
