import { use } from 'react'
import { Link } from 'react-router'
import { inLine } from '~/packages/core/languages/inLine'
import { Avatar } from './Avatar'
import { MayOpen } from './mayOpen'

type Props = {
  name: string
  href: string
  /** Its picture; the initials stand in for a missing one. */
  url?: string | null
  /** People are round; companies and the like are squares. */
  shape?: 'round' | 'square'
  /** The picture is a photo, which fills its square. */
  isPhoto?: boolean
  /** Deals and papers go by their names alone. */
  hasMark?: boolean
}

/** The name of a record with its face or square, wherever it stands, leading to its page where that is open to the person. */
export function RecordLink({ name, href, url, shape = 'round', isPhoto, hasMark = true }: Props) {
  const said = (
    <>
      {hasMark && <Avatar name={name} url={url} size={20} shape={shape} isWhole={isPhoto ? false : undefined} />}
      <span className="min-w-0 truncate">{inLine(name)}</span>
    </>
  )
  if (!use(MayOpen)(href)) return <span className="inline-flex max-w-full items-center gap-2 align-middle">{said}</span>
  return (
    <Link
      to={href}
      className="touch-target ring-inset-focus relative -mx-1 inline-flex max-w-[calc(100%+.5rem)] items-center gap-2 rounded-xs px-1 align-middle"
    >
      {said}
    </Link>
  )
}
