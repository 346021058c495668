import { ArrowDown, ArrowUp, CheckCheck, ListX, MessageSquarePlus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { beginComment } from '~/modules/documents/comments/discussion'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { stepToSuggestion } from '~/modules/documents/suggestions/trackChanges'
import { settleSuggestions, suggestionsIn } from '~/modules/documents/suggestions/suggestions'
import { useObservable } from '~/shared/editor/observable'
import { useTextPart } from '~/shared/writing/editor/textState'
import { CaptionTools } from './CaptionTools'
import { InkTools, ProofingTools, ProtectionTools } from './ProofingTools'
import { RibbonButton } from './RibbonButton'
import { RibbonGroup } from './RibbonGroup'

/** What is looked after once a text is written. */
export const ReviewTab = () => (
  <>
    <CaptionTools />
    <CommentTools />
    <SuggestionTools />
    <ProofingTools />
    <ProtectionTools />
    <InkTools />
  </>
)

function CommentTools() {
  const { t } = useTranslation('review')
  const { editor, discussion, isStored } = useDocumentEditor()
  const isThere = useObservable(isStored)
  return (
    <RibbonGroup label={t('comments', 'Comments')}>
      <RibbonButton
        icon={MessageSquarePlus}
        label={t('comment', 'Comment')}
        disabled={!isThere}
        onClick={() => beginComment(editor, discussion)}
      />
    </RibbonGroup>
  )
}

/** What others would change in the text, and what becomes of it. */
function SuggestionTools() {
  const { t } = useTranslation('review')
  const { editor } = useDocumentEditor()
  const count = useTextPart(editor, ({ doc }) => suggestionsIn(doc).length)
  const settleAll = (isAccepted: boolean) => {
    editor.view.dispatch(settleSuggestions(editor.state, suggestionsIn(editor.state.doc), isAccepted))
  }
  return (
    <RibbonGroup label={t('suggestions', 'Suggestions · {{count}}', { count })}>
      <RibbonButton
        icon={ArrowUp}
        label={t('previous', 'Previous')}
        disabled={count === 0}
        onClick={() => stepToSuggestion(editor, -1)}
      />
      <RibbonButton
        icon={ArrowDown}
        label={t('next', 'Next')}
        disabled={count === 0}
        onClick={() => stepToSuggestion(editor, 1)}
      />
      <RibbonButton
        icon={CheckCheck}
        label={t('acceptAll', 'Accept all')}
        disabled={count === 0}
        onClick={() => settleAll(true)}
      />
      <RibbonButton
        icon={ListX}
        label={t('rejectAll', 'Reject all')}
        disabled={count === 0}
        onClick={() => settleAll(false)}
      />
    </RibbonGroup>
  )
}
