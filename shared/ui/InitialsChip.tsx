import { classes } from './classes'
import { initialsOf, toneOfName } from './nameMarks'
import { toneClasses } from './tones'
import { Tooltip } from './Tooltip'

type Props = { name: string; size?: 'sm' | 'md' }

/** Stands for a company or a project where there is no room for its name. */
export function InitialsChip({ name, size = 'sm' }: Props) {
  return (
    <Tooltip text={name} side="top">
      <span
        data-initials={initialsOf(name) || '?'}
        {...{ role: 'img', 'aria-label': name }}
        className={classes(
          'initials inline-flex shrink-0 items-center justify-center border border-current/15 font-semibold select-none',
          size === 'sm' ? 'size-6 rounded-sm text-2xs' : 'size-9 rounded-md text-base',
          toneClasses[toneOfName(name)].soft,
        )}
      ></span>
    </Tooltip>
  )
}
