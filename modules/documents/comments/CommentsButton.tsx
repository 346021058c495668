import { MessageSquareText } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useObservable } from '~/shared/editor/observable'
import { IconButton } from '~/shared/ui/IconButton'
import { useDocumentComments } from './useDocumentComments'

/** Shows the comments beside the text, and how many are new to the person. */
export function CommentsButton() {
  const { t } = useTranslation('review')
  const { discussion } = useDocumentEditor()
  const { isOpen } = useObservable(discussion)
  const { unread } = useDocumentComments()
  return (
    <span className="relative flex">
      <IconButton
        icon={MessageSquareText}
        label={t('comments', 'Comments')}
        aria-pressed={isOpen}
        onClick={() => discussion.set({ isOpen: !isOpen })}
      />
      {unread.size > 0 && (
        <span className="pointer-events-none absolute end-0.5 top-0.5 size-2 rounded-full bg-primary">
          <span className="sr-only">{t('newComments', '{{count}} new', { count: unread.size })}</span>
        </span>
      )}
    </span>
  )
}
