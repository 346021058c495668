import { ChevronDown, Columns2, Columns3, type LucideIcon, Square } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { columnsAt, setColumns } from '~/modules/documents/schema/columns/setColumns'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { text, type Text } from '~/packages/core/text'
import { useTextPart } from '~/shared/writing/editor/textState'
import { RibbonButton } from './RibbonButton'
import { RibbonPopover } from './RibbonPopover'

export const columnCounts: { count: number; icon: LucideIcon; label: Text }[] = [
  { count: 1, icon: Square, label: text('editor:columns.one', 'One column') },
  { count: 2, icon: Columns2, label: text('editor:columns.two', 'Two columns') },
  { count: 3, icon: Columns3, label: text('editor:columns.three', 'Three columns') },
]

/** Puts the chosen paragraphs side by side, or below each other again. */
export function ColumnsButton() {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  const now = useTextPart(editor, columnsAt)
  return (
    <RibbonPopover icon={Columns2} label={t('ribbon.columns', 'Columns')} caret={ChevronDown}>
      {(close) => (
        <div className="flex gap-1">
          {columnCounts.map(({ count, icon, label }) => (
            <RibbonButton
              key={count}
              icon={icon}
              label={t(label.key, label.english)}
              isActive={count === now}
              onClick={() => {
                close()
                setColumns(editor, count)
              }}
            />
          ))}
        </div>
      )}
    </RibbonPopover>
  )
}
