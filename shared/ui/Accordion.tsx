import { ChevronRight } from 'lucide-react'
import { useId, type ReactNode } from 'react'

type Section = {
  title: string
  /** At the end of the title row: a count or a status. */
  mark?: ReactNode
  isOpen?: boolean
  content: ReactNode
}

type Props = {
  sections: Section[]
  /** Opening one closes the others. */
  isExclusive?: boolean
}

/** The browser's own disclosure: it is found by the page search and prints open. */
export function Accordion({ sections, isExclusive = false }: Props) {
  const name = useId()
  return (
    <div className="divide-y">
      {sections.map(({ title, mark, isOpen, content }) => (
        <details key={title} name={isExclusive ? name : undefined} open={isOpen} className="group/section">
          <summary className="ring-inset-focus flex min-h-11 cursor-default list-none items-center gap-2 rounded-sm px-2 py-2 text-sm font-medium hover:bg-hover [&::-webkit-details-marker]:hidden">
            <span className="shrink-0 text-subtle-foreground transition-transform duration-base group-open/section:fold-open">
              <ChevronRight size={16} aria-hidden />
            </span>
            <span className="min-w-0 flex-1">{title}</span>
            {mark}
          </summary>
          <div className="ps-8 pe-2 pb-4 text-sm text-muted-foreground">{content}</div>
        </details>
      ))}
    </div>
  )
}
