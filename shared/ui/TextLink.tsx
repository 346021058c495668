import { use } from 'react'
import { Link, type LinkProps } from 'react-router'
import { classes } from './classes'
import { MayOpen } from './mayOpen'

type Props = Omit<LinkProps, 'className'> & {
  /** In the colour of the text around, as the names in a list. */
  isPlain?: boolean
  isStrong?: boolean
  /** On a line of its own, with a sign where there is more. */
  isCut?: boolean
  size?: 'xs' | 'sm'
  /** It says only where it leads, as "Open contact": whoever may not go there does not see it. */
  isWay?: boolean
}

const sizes = { xs: 'text-xs', sm: 'text-sm' }

/**
 * A link that stands alone, as in a list, a report or below a text. A finger finds it, also where its letters are small. To whom its page
 * is closed it is text.
 */
export function TextLink({ isPlain, isStrong, isCut, size, isWay, ...link }: Props) {
  const mayOpen = use(MayOpen)
  const [page = ''] = typeof link.to === 'string' ? link.to.split(/[?#]/) : []
  const look = classes(
    isStrong && 'font-medium',
    isCut ? 'block w-fit min-w-0 overflow-x-clip text-ellipsis whitespace-nowrap' : 'inline-block',
    size && sizes[size],
    'max-w-full',
  )
  if (page.startsWith('/') && !mayOpen(page)) return isWay ? null : <span className={look}>{link.children}</span>
  return (
    <Link
      {...link}
      className={classes('touch-target relative rounded-xs hover:underline', !isPlain && 'text-primary-text', look)}
    />
  )
}
