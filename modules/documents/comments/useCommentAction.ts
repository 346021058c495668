import { MessageSquarePlus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useObservable } from '~/shared/editor/observable'
import { beginComment } from './discussion'

/** What a button needs that begins a comment on the chosen words. */
export function useCommentAction() {
  const { t } = useTranslation('review')
  const { editor, discussion, isStored } = useDocumentEditor()
  const isThere = useObservable(isStored)
  return {
    icon: MessageSquarePlus,
    label: t('comment', 'Comment'),
    disabled: !isThere,
    onClick: () => beginComment(editor, discussion),
  }
}
