import { useSearchParams } from 'react-router'
import { PersonCard } from '~/shared/people/PersonCard'
import { splitMentions } from '~/shared/writing/comments/mentions'
import { classes } from '~/shared/ui/classes'
import { linkifyText } from '~/shared/markup/linkifyText'

const show = (comment: HTMLElement | null) => comment?.scrollIntoView({ block: 'center' })

/** A comment with its links, and with the people whom it names. The one that the address names comes into view. */
export function CommentText({ id, text }: { id: string; text: string }) {
  const [params] = useSearchParams()
  const isMeant = params.get('comment') === id
  return (
    <p
      ref={isMeant ? show : undefined}
      dir="auto"
      className={classes('wrap-anywhere whitespace-pre-line', isMeant && '-mx-1.5 rounded-sm bg-primary-soft px-1.5')}
    >
      {splitMentions(text).map((piece, index) =>
        typeof piece === 'string' ? (
          linkifyText(piece, `${id}-${index}`)
        ) : (
          <PersonCard key={`${piece.id}-${text.indexOf(piece.id)}`} userId={piece.id} side="top">
            <button type="button" className="font-medium text-primary-text hover:underline">
              @{piece.name}
            </button>
          </PersonCard>
        ),
      )}
    </p>
  )
}
