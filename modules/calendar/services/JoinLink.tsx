import { Video } from 'lucide-react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { wayInBy } from '~/packages/core/meetings/wayIn'
import { type ButtonVariant, buttonVariants } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { safeLink } from '~/shared/ui/safeLink'

/** A link that looks like a button. */
export const linkButton = (variant: ButtonVariant) =>
  classes(
    'inline-flex h-8 items-center gap-1.5 rounded-md px-3 text-sm font-medium shadow-xs pointer-coarse:h-11',
    buttonVariants[variant],
  )

/** Where the call of a meeting leads, in a room of ours or by another service; nothing where there is none. */
export const joinAddress = (link: string | undefined) => wayInBy(link, 'colleague') ?? safeLink(link)

type Props = {
  address: string
  variant?: ButtonVariant
  /** Whoever leaves the call finds the page behind this one, as where the link stands in a dialog with its own address. */
  replace?: boolean
}

/** Leads into the call. */
export function JoinLink({ address, variant = 'primary', replace }: Props) {
  const { t } = useTranslation('comms')
  const inside = (
    <>
      <Video size={16} aria-hidden />
      {t('calendar.join', 'Join')}
    </>
  )
  return address.startsWith('/') ? (
    <Link to={address} replace={replace} className={linkButton(variant)}>
      {inside}
    </Link>
  ) : (
    <a href={address} target="_blank" rel="noopener noreferrer" className={linkButton(variant)}>
      {inside}
    </a>
  )
}
