import { useTranslation } from '~/packages/core/languages/useTranslation'
import { planCaptions } from '~/modules/documents/schema/references/captionPlan'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'

/** The kinds of captions to choose from: the usual ones, those that somebody added, and what the text has already. */
export function useCaptionLabels(): string[] {
  const { t } = useTranslation('editor')
  const { editor, references } = useDocumentEditor()
  const settings = references.get()
  const usual = [t('caption.figure', 'Figure'), t('caption.table', 'Table'), t('caption.equation', 'Equation')]
  const used = planCaptions(editor.state.doc, settings).map(({ label }) => label)
  return [...new Set([...usual, ...settings.captionLabels, ...used])].filter(Boolean)
}
