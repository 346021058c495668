import { Link } from 'react-router'
import { WaitingFigure } from './WaitingFigure'

type Props = {
  href: string
  /** Undefined while it is being counted. */
  value: string | undefined
  label: string
  note?: string
}

/** One number that fills a card and leads to what it counts. */
export function CardFigure({ href, value, label, note }: Props) {
  return (
    <Link to={href} className="ring-inset-focus mx-2 mb-2 block rounded-sm px-2 pt-1 pb-2 hover:bg-hover">
      <span className="heading tnum flex h-10 items-center text-3xl">{value ?? <WaitingFigure look="h-4 w-20" />}</span>
      <span className="block text-xs text-muted-foreground">{label}</span>
      {note && <span className="mt-1 block text-sm">{note}</span>}
    </Link>
  )
}
