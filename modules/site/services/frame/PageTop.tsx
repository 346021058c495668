import type { ReactNode } from 'react'

type Props = { above?: string; title: string; text?: ReactNode; children?: ReactNode }

/** The head of a page: its title, a sentence, and what to do. */
export const PageTop = ({ above, title, text, children }: Props) => (
  <header className="site-edge pt-14 pb-12 lg:pt-20">
    {above && <p className="site-text mb-3 text-muted-foreground">{above}</p>}
    <h1 className="site-title max-w-[14ch] wrap-break-word">{title}</h1>
    {text && <p className="site-text mt-6 max-w-read text-muted-foreground">{text}</p>}
    {children && <div className="mt-8 flex flex-wrap items-center gap-x-6 gap-y-4">{children}</div>}
  </header>
)

/** A part of a page, with its own heading. */
export const PagePart = ({ id, title, children }: { id?: string; title: string; children: ReactNode }) => (
  <section id={id} className="site-edge scroll-mt-24 border-t py-14 lg:py-20">
    <h2 className="site-head mb-8 max-w-[18ch]">{title}</h2>
    {children}
  </section>
)
