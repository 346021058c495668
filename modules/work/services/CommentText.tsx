import { PersonCard } from '~/shared/people/PersonCard'
import { splitMentions } from '~/shared/writing/comments/mentions'
import { linkifyText } from './linkifyText'

/** A comment with its links, and with the people whom it names. */
export function CommentText({ id, text }: { id: string; text: string }) {
  return (
    <p dir="auto" className="wrap-anywhere whitespace-pre-line">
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
