import { ArrowDown, ArrowUp, CheckCheck, ListX } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { stepToSuggestion } from '~/modules/documents/suggestions/trackChanges'
import { settleSuggestions, suggestionsIn } from '~/modules/documents/suggestions/suggestions'
import { useTextPart } from '~/shared/writing/editor/textState'
import { CaptionTools } from './CaptionTools'
import { CommentTools } from './CommentTools'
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
