import type { CSSProperties, ReactNode } from 'react'
import type { CanvasElement, TableCell, TableConfig } from '~/shared/drawing/page/element'
import { textBoxStyle } from '~/shared/drawing/elements/text/TextDrawing'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'

function cellStyle(table: TableConfig, cell: TableCell, row: number, column: number): CSSProperties {
  const head = (table.headerRow && row === 0 && table.headerRowStyle) || undefined
  const side = (table.headerColumn && column === 0 && table.headerColumnStyle) || undefined
  const isHead = (table.headerRow && row === 0) || (table.headerColumn && column === 0)
  const striped = row % 2 === 1 ? table.alternateRowColor : undefined
  const background = cell.backgroundColor ?? head?.backgroundColor ?? side?.backgroundColor ?? striped
  return {
    paddingInline: table.cellPadding ?? 8,
    paddingBlock: table.cellPaddingBlock ?? table.cellPadding ?? 8,
    border: `${table.borderWidth ?? 1}px solid ${table.borderColor ?? '#cbd5e1'}`,
    background,
    // Without borders the ground would shine through between cells of the same colour.
    outline: table.borderWidth === 0 && background ? `0.5px solid ${background}` : undefined,
    color: cell.textColor ?? head?.textColor ?? side?.textColor,
    fontWeight: cell.fontWeight ?? head?.fontWeight ?? side?.fontWeight ?? (isHead ? 600 : undefined),
    overflow: 'hidden',
    textAlign: cell.textAlign,
    verticalAlign: cell.verticalAlign,
    whiteSpace: cell.text?.includes('\n') ? 'pre-line' : undefined,
  }
}

const pictureStyle = ({
  imageWidth: width,
  imageHeight: height,
  imageObjectFit: objectFit,
}: TableCell): CSSProperties => ({
  width,
  height,
  objectFit,
})

const share = (sizes: number[] | undefined, index: number, count: number) => `${sizes?.[index] ?? 100 / count}%`

type Props = {
  element: CanvasElement
  /** A cell that is being written, with the field for its words. */
  written?: { row: number; column: number; field: ReactNode }
}

export function TableDrawing({ element, written }: Props) {
  const { tableConfig: table } = element
  if (!table?.cells?.length) return null
  const outer =
    table.outerBorderWidth && `${table.outerBorderWidth}px solid ${table.outerBorderColor ?? table.borderColor}`
  const style = { ...textBoxStyle(element), tableLayout: 'fixed' as const, border: outer || undefined }
  return (
    <table className="absolute inset-0 size-full border-collapse" style={style}>
      <tbody>
        {table.cells.map((cells, row) => (
          <tr key={row} style={{ height: share(table.rowHeights, row, table.cells.length) }}>
            {cells.map((cell, column) => (
              <td
                key={column}
                style={{
                  ...cellStyle(table, cell, row, column),
                  width: share(table.columnWidths, column, cells.length),
                }}
              >
                {cell.imageSrc && (
                  <img
                    src={resolveMediaSrc(cell.imageSrc)}
                    alt=""
                    className="max-h-full max-w-full"
                    style={pictureStyle(cell)}
                  />
                )}
                {written?.row === row && written.column === column ? written.field : cell.text}
              </td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  )
}
