import { X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { MentionForm } from '~/modules/create/services/comments/MentionForm'
import type { Comments } from '~/modules/create/services/comments/useComments'
import { type Range, textOf } from '~/modules/documents/assist/passage'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { IconButton } from '~/shared/ui/IconButton'
import { markPassage } from './discussion'
import { useCommentDraft } from '~/shared/writing/comments/useCommentDraft'
import { useFollowedRange } from './useFollowedRange'

/** The card finds its place beside the text a moment later: the page stays where it is. */
const beginWriting = (card: HTMLElement | null) =>
  card?.querySelector<HTMLElement>('[contenteditable]')?.focus({ preventScroll: true })

/** A comment that somebody is writing on some words of the text. */
export function NewComment({ asked, comments }: { asked: Range; comments: Comments }) {
  const { t } = useTranslation('review')
  const { editor, discussion } = useDocumentEditor()
  const range = useFollowedRange(editor, asked)
  const draftOf = `${comments.projectId}:passage`
  const [, , forget] = useCommentDraft(draftOf)
  const send = async (content: string) => {
    const passageId = crypto.randomUUID()
    const selected = await comments.add(content, { elementId: passageId })
    markPassage(editor, range, passageId)
    discussion.set({ isOpen: true, selected })
  }
  return (
    <div ref={beginWriting} className="grid gap-2 p-3">
      <div className="flex items-start gap-2">
        <p className="line-clamp-2 min-w-0 flex-1 border-s-2 border-amber-text ps-2 text-xs text-muted-foreground">
          {textOf(editor.state.doc, range)}
        </p>
        <IconButton
          icon={X}
          size="xs"
          label={t('dropComment', 'Discard the comment')}
          onClick={() => {
            forget()
            discussion.set({ isOpen: true })
          }}
        />
      </div>
      <MentionForm label={t('writeComment', 'Write a comment')} draftOf={draftOf} onSend={send} />
    </div>
  )
}
