import { Link, type LinkProps } from 'react-router'
import { classes } from './classes'

type Props = Omit<LinkProps, 'className'> & {
  /** In the colour of the text around, as the names in a list. */
  isPlain?: boolean
  isStrong?: boolean
  /** On a line of its own, with a sign where there is more. */
  isCut?: boolean
  size?: 'xs' | 'sm'
}

const sizes = { xs: 'text-xs', sm: 'text-sm' }

/** A link that stands alone, as in a list, a report or below a text. A finger finds it, also where its letters are small. */
export const TextLink = ({ isPlain, isStrong, isCut, size, ...link }: Props) => (
  <Link
    {...link}
    className={classes(
      'touch-target relative max-w-full rounded-xs hover:underline',
      !isPlain && 'text-primary-text',
      isStrong && 'font-medium',
      isCut ? 'block w-fit min-w-0 overflow-x-clip text-ellipsis whitespace-nowrap' : 'inline-block',
      size && sizes[size],
    )}
  />
)
