import { ChevronDown, type LucideIcon } from 'lucide-react'
import { type ReactNode, useEffect, useRef } from 'react'

type Props = {
  icon: LucideIcon
  title: string
  /** What is chosen inside, while it is folded. */
  value?: ReactNode
  /** Something inside has to be put right: it opens. */
  isWrong?: boolean
  children: ReactNode
}

/** A part of the form that is folded until somebody needs it. */
export function Fold({ icon: Icon, title, value, isWrong, children }: Props) {
  const fold = useRef<HTMLDetailsElement>(null)
  useEffect(() => {
    if (isWrong && fold.current) fold.current.open = true
  }, [isWrong])
  return (
    <details ref={fold} className="group/fold border-b">
      <summary className="ring-inset-focus flex h-9 cursor-default list-none items-center gap-2.5 px-(--form-edge) text-sm hover:bg-hover pointer-coarse:h-11 [&::-webkit-details-marker]:hidden">
        <Icon size={16} className="shrink-0 text-muted-foreground" aria-hidden />
        <span className="shrink-0">{title}</span>
        <span className="min-w-0 flex-1 truncate text-end text-muted-foreground group-open/fold:invisible">
          {value}
        </span>
        <ChevronDown
          size={14}
          className="shrink-0 text-subtle-foreground transition-transform duration-base group-open/fold:rotate-180"
          aria-hidden
        />
      </summary>
      <div className="grid gap-4 px-(--form-edge) pt-1 pb-5">{children}</div>
    </details>
  )
}
