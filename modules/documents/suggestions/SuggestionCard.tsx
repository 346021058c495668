import { Check, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { Moment } from '~/shared/ui/Moment'
import { PopoverAt } from '~/shared/ui/PopoverAt'
import { keepFocus } from '~/shared/writing/keepFocus'

type Props = {
  /** In the window, below words of this height; nothing while no suggestion is open. */
  position?: { x: number; y: number; height?: number; type: 'insert' | 'delete' }
  author: string
  createdAt: string
  onAccept: () => void
  onReject: () => void
}

/** Who suggests a change of the text, and when, with the choice to take it or not. */
export function SuggestionCard({ position, author, createdAt, onAccept, onReject }: Props) {
  const { t } = useTranslation('editor')
  if (!position) return null
  const { x, y, height = 0, type } = position
  const isInsertion = type === 'insert'
  return (
    <PopoverAt place={new DOMRect(x, y - height, 0, height)} side="bottom" align="start">
      <fieldset aria-label={t('review:suggestion', 'Suggestion')} className="flex items-center gap-2 ps-2">
        <span className={`font-medium ${isInsertion ? 'text-green-text' : 'text-red-text'}`}>
          {isInsertion ? t('suggestion.insertion', 'Insertion') : t('suggestion.deletion', 'Deletion')}
        </span>
        {author && <span className="max-w-40 truncate">{author}</span>}
        {createdAt && (
          <span className="text-xs text-muted-foreground">
            <Moment value={createdAt} />
          </span>
        )}
        <span className="flex">
          <IconButton
            size="sm"
            icon={Check}
            label={t('suggestion.acceptTitle', 'Accept suggestion')}
            onClick={onAccept}
            {...keepFocus}
          />
          <IconButton
            size="sm"
            icon={X}
            label={t('suggestion.rejectTitle', 'Reject suggestion')}
            onClick={onReject}
            {...keepFocus}
          />
        </span>
      </fieldset>
    </PopoverAt>
  )
}
