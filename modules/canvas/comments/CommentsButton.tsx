import { MessageSquareText } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { usePart } from '~/shared/editor/observable'
import { IconButton } from '~/shared/ui/IconButton'
import { useDesignComments } from './useDesignComments'

/** Opens the list of comments, and says whether something in it is new. */
export function CommentsButton() {
  const { t } = useTranslation('sharing')
  const { design } = useCanvasEditor()
  const { unread } = useDesignComments()
  const isOpen = usePart(design.state, ({ comments }) => comments !== undefined)
  const words = t('comments.title', 'Comments')
  return (
    <span className="relative flex">
      <IconButton
        icon={MessageSquareText}
        label={unread.size ? t('comments.titleUnread', 'Comments, {{count}} unread', { count: unread.size }) : words}
        aria-pressed={isOpen}
        onClick={() => design.update({ comments: isOpen ? undefined : {} })}
      />
      {unread.size > 0 && (
        <span aria-hidden className="pointer-events-none absolute end-1 top-1 size-2 rounded-full bg-amber" />
      )}
    </span>
  )
}
