import type { ComponentProps } from 'react'
import { IconButton } from '~/shared/ui/IconButton'

type Props = Omit<ComponentProps<typeof IconButton>, 'iconSize' | 'aria-pressed'> & {
  /** What it shows or does is on just now. */
  isActive?: boolean
}

/** A square button in the bars around a shared design. */
export const PresenterToolbarButton = ({ isActive, ...button }: Props) => (
  <IconButton {...button} iconSize={18} aria-pressed={isActive} />
)
