/*
 * Shows the votes that are left as dots and as words, with room for further buttons beside them.
 * It stays mounted while inactive so that it can slide and fade, and inert then keeps its buttons
 * from pointer, keyboard and screen readers.
 */
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

type Props = {
  active: boolean
  maxVotes: number
  votesUsed?: number
  /** Leads to giving them. */
  onOpen?: () => void
  /** What else can be done with the vote. */
  children?: ReactNode
}

/** How many votes somebody has left, above the work for as long as the vote runs. */
export function VotesLeftBanner({ active, maxVotes, votesUsed = 0, onOpen, children }: Props) {
  const { t } = useTranslation('editor')
  // Held at zero when more votes are counted than the vote allows: 3 used of 2 read as 0 left.
  const count = Math.max(0, maxVotes - votesUsed)
  // Used votes are the hollow dots and come first: with 5 votes and 2 used, two are hollow, three
  // are filled and the count is 3. The dots are hidden from screen readers, which get the words in
  // the output instead.
  const content = (
    <>
      <span className="flex gap-1" aria-hidden="true">
        {Array.from({ length: maxVotes }, (_, index) => (
          <span
            key={index}
            className={classes(
              'size-2.5 rounded-full',
              index < votesUsed ? 'border-[1.5px] border-foreground/50' : 'bg-primary-text',
            )}
          />
        ))}
      </span>
      <output>
        {t('canvasStyleEditor.votesLeft', {
          defaultValue_one: '{{count}} vote left',
          defaultValue_other: '{{count}} votes left',
          count,
        })}
      </output>
    </>
  )
  // Shared by the button and the span, so the content sits alike whether or not it can be pressed.
  const look = 'flex h-8 items-center gap-2.5 rounded-md px-2.5'
  return (
    <div
      inert={!active}
      className={classes(
        'on-ink absolute top-4 left-1/2 z-dock flex -translate-x-1/2 items-center gap-1 rounded-lg p-1 text-sm whitespace-nowrap shadow-md transition duration-base',
        !active && '-translate-y-5 opacity-0',
      )}
    >
      {onOpen ? (
        <button type="button" onClick={onOpen} className={classes(look, 'hover:bg-hover')}>
          {content}
        </button>
      ) : (
        <span className={look}>{content}</span>
      )}
      {children}
    </div>
  )
}
