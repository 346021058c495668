import type { ReactNode } from 'react'
import { inLine } from '~/packages/core/languages/inLine'
import { classes } from './classes'

export type TitleLineProps = {
  title?: ReactNode
  /** In place of the title, where it can be changed. */
  field?: ReactNode
  /** What belongs to the title, right after it, such as a state. */
  beside?: ReactNode
  /** At the end of the line. */
  actions?: ReactNode
}

type Props = TitleLineProps & {
  /** Before the title: the way back, a face. */
  start?: ReactNode
  /** The name of a record is larger, and never cut off. */
  isRecord?: boolean
}

/** As wide as a name has to be for its letters to fit on two lines, as long as the way back stays before it on phones. */
const roomFor = (title: ReactNode) =>
  typeof title === 'string' ? `clamp(8.75rem, ${(title.length * 0.34).toFixed(1)}rem, 14rem)` : undefined

/**
 * The name of a page and its buttons. Where they would leave the name less than 140 px, or a long one more than two lines, they go
 * below it, and wrap there.
 */
export const TitleLine = ({ title, field, start, beside, actions, isRecord }: Props) => (
  <div className="flex w-full min-w-0 flex-wrap items-center gap-2">
    {start}
    {field ? (
      <div className="min-w-0 flex-[9999_1_8.75rem]">{field}</div>
    ) : (
      <h1
        style={{ flexBasis: roomFor(title) }}
        className={classes(
          'heading max-w-max min-w-0 flex-[9999_1_8.75rem] text-xl wrap-anywhere',
          isRecord ? 'md:text-2xl' : 'line-clamp-2 leading-6!',
        )}
      >
        {typeof title === 'string' ? inLine(title) : title}
      </h1>
    )}
    {beside}
    <span className="-me-2 flex-1" />
    {actions && <div className="flex max-w-full flex-wrap items-center gap-2 empty:hidden">{actions}</div>}
  </div>
)
