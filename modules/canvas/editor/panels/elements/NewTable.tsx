import { useState } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { newTable } from '~/modules/canvas/tools/newTable'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type TableSize, TableSizeGrid } from '~/shared/drawing/elements/table/TableSizeGrid'
import { useBrandLookHere } from './useBrandLookHere'

export function NewTable() {
  const { t } = useTranslation('editor')
  const { addToWrite, pageBox } = useCanvasEditor()
  const look = useBrandLookHere()
  const [size, setSize] = useState<TableSize>()
  const add = ({ rows, columns }: TableSize) => {
    const { type: _, ...fields } = newTable(pageBox(), rows, columns, look())
    addToWrite('table', fields)
  }
  return (
    <>
      <p aria-live="polite" className="tnum pb-1 text-xs text-muted-foreground">
        {size ? `${size.rows} × ${size.columns}` : t('slides.leftPanel.selectTableSize', 'Select table size')}
      </p>
      <TableSizeGrid
        size={size}
        onSize={setSize}
        onChoose={add}
        nameOf={(of) => t('table.ofSize', 'Table of {{rows}} rows and {{columns}} columns', of)}
      />
    </>
  )
}
