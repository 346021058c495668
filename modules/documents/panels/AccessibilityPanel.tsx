import { CheckCheck } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { scrollEditorToPosition } from '~/modules/documents/pages/scrollToPosition'
import { checkAccessibility } from '~/modules/documents/review/accessibility'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { useTextPart } from '~/shared/writing/editor/textState'

const most = 200

/** What makes the text hard to read for some, with the way to each place. */
export function AccessibilityPanel() {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  const look = () => ({ doc: editor.state.doc, issues: checkAccessibility(editor.state.doc) })
  const [found, setFound] = useState(look)
  const isChanged = useTextPart(editor, ({ doc }) => doc !== found.doc)
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-2 pb-4">
      {isChanged && (
        <div className="px-2 pb-2">
          <Button size="sm" onClick={() => setFound(look())}>
            {t('proofing.again', 'Check again')}
          </Button>
        </div>
      )}
      {found.issues.length === 0 && (
        <EmptyState
          size="panel"
          icon={CheckCheck}
          title={t('i18n.noAccessibilityIssuesFound', 'No accessibility issues found!')}
        />
      )}
      <ul>
        {found.issues.slice(0, most).map(({ text, words, position }) => (
          <li key={`${position} ${text}`}>
            <button
              type="button"
              onClick={() => scrollEditorToPosition(editor, position)}
              className="ring-inset-focus w-full rounded-md px-2 py-2 text-start text-sm hover:bg-hover"
            >
              {text}
              {words && <span className="block truncate text-xs text-muted-foreground">{words}</span>}
            </button>
          </li>
        ))}
      </ul>
    </div>
  )
}
