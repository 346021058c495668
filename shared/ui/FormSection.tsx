import { useId, type ReactNode } from 'react'
import { classes } from './classes'

type Props = {
  title: string
  /** One line of explanation. */
  text?: string
  /** Short fields stand in two columns, switches and long fields in one. */
  columns?: 1 | 2
  children: ReactNode
}

/** A part of a form or settings page. */
export function FormSection({ title, text, columns = 2, children }: Props) {
  const id = useId()
  return (
    <section aria-labelledby={id} className="border-t py-8 first:border-0 first:pt-2">
      <h2 id={id} className="heading text-lg">
        {title}
      </h2>
      {text && <p className="mt-1 text-sm text-muted-foreground">{text}</p>}
      <div className={classes('mt-5 grid grid-cols-1 gap-4', columns === 2 && 'sm:grid-cols-2')}>{children}</div>
    </section>
  )
}
