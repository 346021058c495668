import type { ReactNode } from 'react'
import { classes } from '~/shared/ui/classes'

type Props = {
  above?: string
  title: string
  text?: ReactNode
  children?: ReactNode
  /** A picture, or a form, beside all of it. On phones it stands below. */
  end?: ReactNode
}

/** The head of a page: its title, a sentence, and what to do. */
export function PageTop({ above, title, text, children, end }: Props) {
  const head = (
    <header
      className={classes('site-edge pt-14 pb-12 lg:pt-20', Boolean(end) && 'min-w-0 md:self-center lg:pe-10 lg:pb-20')}
    >
      {above && <p className="site-text mb-3 text-muted-foreground">{above}</p>}
      <h1
        className={classes(
          'max-w-[14ch] wrap-break-word',
          end ? 'site-head hyphens-auto lg:hyphens-manual' : 'site-title',
        )}
      >
        {title}
      </h1>
      {text && <p className="site-text mt-6 max-w-read text-muted-foreground">{text}</p>}
      {children && <div className="mt-8 flex flex-wrap items-center gap-x-6 gap-y-4">{children}</div>}
    </header>
  )
  return end ? (
    <div className="grid grid-cols-1 md:grid-cols-2 lg:min-h-150 xl:grid-cols-[2fr_3fr]">
      {head}
      {end}
    </div>
  ) : (
    head
  )
}

/** A part of a page, with its own heading. */
export const PagePart = ({ id, title, children }: { id?: string; title: string; children: ReactNode }) => (
  <section id={id} className="site-edge scroll-mt-24 border-t py-14 lg:py-20">
    <h2 className="site-head mb-8 max-w-[18ch]">{title}</h2>
    {children}
  </section>
)
