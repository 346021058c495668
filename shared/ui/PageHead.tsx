import { useContext, type ReactNode } from 'react'
import { classes } from './classes'
import { PageStart } from './pageStart'
import { TitleLine, type TitleLineProps } from './TitleLine'

type Props = TitleLineProps & {
  /** What the page lies in, before its title. */
  path?: ReactNode
  /** The class of its column, where it keeps to one. */
  width?: string
  /** Over parts that scroll by themselves. */
  hasLine?: boolean
}

/** The head of a page, also of one that is a form or an editor. */
export function PageHead({ path, width, hasLine, ...line }: Props) {
  const start = (
    <>
      {useContext(PageStart)}
      {path}
    </>
  )
  return (
    <header
      className={classes('flex min-h-14 w-full shrink-0 items-center px-4 py-2 md:px-6', hasLine && 'border-b', width)}
    >
      <TitleLine {...line} start={start} />
    </header>
  )
}
