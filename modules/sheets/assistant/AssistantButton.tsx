/*
 * A toggle that keeps no state of its own: it reads and writes the editor's shared `side`, so
 * whatever else sets that value also changes whether the button looks pressed.
 */
import { Sparkles } from 'lucide-react'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'

/** Opens questions about the sheet beside the cells, and closes them again. */
export function AssistantButton() {
  const { t } = useTranslation('sheets')
  const { side } = useSheetEditor()
  // Another kind in `side` counts as not open, so a click then replaces it instead of clearing it.
  const isOpen = useObservable(side)?.kind === 'assistant'
  return (
    <Button
      variant="ghost"
      size="sm"
      aria-pressed={isOpen}
      onClick={() => side.set(isOpen ? undefined : { kind: 'assistant' })}
    >
      <Sparkles size={16} aria-hidden className="text-purple-text" />
      <span className="text-foreground">{t('assistant.title', 'Ask AI')}</span>
    </Button>
  )
}
