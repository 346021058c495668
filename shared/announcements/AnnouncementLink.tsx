import { Link } from 'react-router'
import { followableLink } from '~/packages/core/hosts/followableLink'

type Props = { href: string; label: string }

/** Leads on within the application, or opens what is outside in a window of its own. */
export function AnnouncementLink({ href, label }: Props) {
  const look = 'shrink-0 font-medium underline underline-offset-2'
  const isOutside = /^(https?:\/\/|mailto:|tel:)/i.test(href)
  const target = followableLink(href, location.origin)
  if (!target) return null
  if (isOutside || 'address' in target) {
    return (
      <a href={href} target="_blank" rel="noopener noreferrer" className={look}>
        {label}
      </a>
    )
  }
  return (
    <Link to={target.path} className={look}>
      {label}
    </Link>
  )
}
