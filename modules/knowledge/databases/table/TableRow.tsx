/* A table could not leave out the rows that are out of view. */
/* oxlint-disable jsx-a11y/prefer-tag-over-role */
import { PanelRight } from 'lucide-react'
import { memo } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { CellEditor } from '~/modules/knowledge/databases/cells/CellEditor'
import type { Writing } from '~/modules/knowledge/databases/cells/cellText'
import { type Cell, type Option, type Property, type Row, titleOf } from '~/modules/knowledge/databases/databases'
import { type Colleagues, useCellMark } from './CellMark'

export type RowActs = {
  onOpen: (row: Row) => void
  /** Absent for those who may only read. */
  onWrite?: (row: Row, property: Property, value: Cell | null) => void
  onCreate?: (property: Property, option: Option, group?: string) => void
}

type Props = RowActs & {
  row: Row
  columns: Property[]
  tracks: string
  writing: Writing
  isOpen: boolean
  colleagues: Colleagues
}

/** Drawn anew only when the row itself is changed. */
export const TableRow = memo(function TableRow({
  row,
  columns,
  tracks,
  writing,
  isOpen,
  colleagues,
  onOpen,
  onWrite,
  onCreate,
}: Props) {
  const { t } = useTranslation('kb')
  const markOf = useCellMark(colleagues, row.id)
  const title = titleOf(row, columns[0]) || t('boardView.untitled', 'Untitled')
  return (
    <div
      role="row"
      data-row={row.id}
      style={{ gridTemplateColumns: tracks }}
      className={classes('group/row grid h-9 border-b text-sm', isOpen ? 'bg-accent' : 'bg-card hover:bg-muted')}
    >
      {columns.map((property, index) => (
        <div
          key={property.id}
          role="gridcell"
          data-property={property.id}
          className={classes(
            'flex min-w-0 items-center',
            index === 0 ? '@container sticky start-0 z-1 bg-inherit' : 'relative',
          )}
        >
          <CellEditor
            property={property}
            value={row.properties[property.id]}
            rowName={title}
            writing={writing}
            isTitle={index === 0}
            onChange={onWrite && ((value) => onWrite(row, property, value))}
            onCreate={onCreate && ((option, group) => onCreate(property, option, group))}
          />
          {markOf(property.id)}
          {index === 0 && (
            <span className="absolute end-2 hidden opacity-0 @min-[9rem]:block group-hover/row:opacity-100 focus-within:opacity-100 pointer-coarse:opacity-100">
              <Button size="xs" icon={PanelRight} tabIndex={-1} onClick={() => onOpen(row)}>
                {t('boardView.open', 'Open')}
              </Button>
            </span>
          )}
        </div>
      ))}
    </div>
  )
})
