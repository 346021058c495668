import { useEffect, useRef, type ReactNode } from 'react'
import { classes } from '~/shared/ui/classes'

export type TalkLine = {
  id: string
  by: 'customer' | 'ai' | 'team'
  /** "Visitor", "AI" */
  name: ReactNode
  time: ReactNode
  text: ReactNode
  /** Below the words, such as why they did not arrive. */
  note?: ReactNode
}

const looks = { customer: 'bg-muted', ai: 'bg-purple-soft', team: 'bg-primary-soft' }

/** What a customer, the AI and colleagues have said, the latest in view. */
export function TalkLines({ lines }: { lines: TalkLine[] }) {
  const end = useRef<HTMLLIElement>(null)
  const last = lines.at(-1)?.id
  useEffect(() => {
    end.current?.scrollIntoView({ block: 'end' })
  }, [last])
  return (
    <ol aria-live="polite" className="grid gap-3 p-4">
      {lines.map(({ id, by, name, time, text, note }) => (
        <li
          key={id}
          ref={id === last ? end : undefined}
          className={classes('max-w-[85%] text-sm', by !== 'customer' && 'justify-self-end')}
        >
          <p className="mb-1 text-xs text-muted-foreground">
            {name} · <span className="tnum">{time}</span>
          </p>
          <p className={classes('rounded-lg px-3 py-2 wrap-anywhere whitespace-pre-line', looks[by])}>{text}</p>
          {note && <p className="mt-1 text-xs text-red-text">{note}</p>}
        </li>
      ))}
    </ol>
  )
}
