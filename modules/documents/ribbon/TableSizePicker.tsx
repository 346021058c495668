import { ChevronDown, Table } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { insertTable } from '~/modules/documents/schema/tables/insertTable'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { type TableSize, TableSizeGrid } from '~/shared/drawing/elements/table/TableSizeGrid'
import { keepFocus } from '~/shared/writing/keepFocus'
import { RibbonPopover } from './RibbonPopover'

const first: TableSize = { columns: 3, rows: 3 }

/** Inserts a table of as many columns and rows as somebody points at. */
export function TableSizePicker() {
  const { t } = useTranslation('editor')
  const { editor, settings } = useDocumentEditor()
  const [size, setSize] = useState(first)
  const nameOf = (of: TableSize) => t('ribbon.tableSize', '{{columns}} × {{rows}} table', of)
  return (
    <RibbonPopover icon={Table} label={t('ribbon.table', 'Table')} caret={ChevronDown}>
      {(close) => (
        <>
          <div {...keepFocus}>
            <TableSizeGrid
              size={size}
              onSize={(next = first) => setSize(next)}
              nameOf={nameOf}
              onChoose={(chosen) => {
                close()
                insertTable(editor, chosen, settings.get())
              }}
            />
          </div>
          <p className="mt-2 text-center text-xs text-muted-foreground" aria-hidden>
            {nameOf(size)}
          </p>
        </>
      )}
    </RibbonPopover>
  )
}
