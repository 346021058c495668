import { Link, type LinkProps } from 'react-router'
import { classes } from './classes'

type Props = Omit<LinkProps, 'className'> & {
  /** In the colour of the text around, as the names in a list. */
  isPlain?: boolean
  isStrong?: boolean
  /** On one line, with a sign where there is more. */
  isCut?: boolean
  size?: 'xs' | 'sm'
}

const sizes = { xs: 'text-xs', sm: 'text-sm' }

/** A link that stands alone, as in a list, a report or below a text. A finger finds it, also where its letters are small. */
export const TextLink = ({ isPlain, isStrong, isCut, size, ...link }: Props) => (
  <Link
    {...link}
    className={classes(
      'touch-target relative inline-block max-w-full rounded-xs hover:underline',
      !isPlain && 'text-primary-text',
      isStrong && 'font-medium',
      isCut && 'overflow-x-clip align-bottom text-ellipsis whitespace-nowrap',
      size && sizes[size],
    )}
  />
)
