import { useRef, type MouseEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Checkbox } from './Checkbox'
import { classes } from './classes'
import type { TableColumn } from './DataTable'
import type { MenuEntry } from './menuEntries'
import { MoreMenu } from './MoreMenu'
import { rowOpener } from './RowButton'

type Props<Row extends { id: string }> = {
  row: Row
  name: string
  columns: TableColumn<Row>[]
  tracks: string
  isCompact: boolean
  isOpen: boolean
  isChosen?: boolean
  /** `isSpan`: with all rows since the one before. */
  onChoose?: (isChosen: boolean, isSpan: boolean) => void
  menu?: MenuEntry[]
}

/** A click anywhere in the row follows its link, in whatever way the person clicks. What a row has opened lies outside. */
function openRow(event: MouseEvent<HTMLElement>) {
  const target = event.target instanceof Element && event.currentTarget.contains(event.target) ? event.target : null
  if (!target || target.closest('a, button, input, label, [role="menu"]') || window.getSelection()?.toString()) return
  const { ctrlKey, metaKey, shiftKey, button } = event
  const click = new window.MouseEvent('click', { bubbles: true, cancelable: true, ctrlKey, metaKey, shiftKey, button })
  rowOpener(event.currentTarget)?.dispatchEvent(click)
}

export function TableRow<Row extends { id: string }>({
  row,
  name,
  columns,
  tracks,
  isCompact,
  isOpen,
  isChosen,
  onChoose,
  menu,
}: Props<Row>) {
  const { t } = useTranslation('common')
  const isSpan = useRef(false)
  return (
    // oxlint-disable-next-line jsx-a11y/click-events-have-key-events -- the link in the row does the same by keyboard
    <div
      role="row"
      data-row={row.id}
      tabIndex={-1}
      aria-selected={isChosen}
      aria-current={isOpen || undefined}
      onClick={openRow}
      style={{ gridTemplateColumns: tracks }}
      className={classes(
        'group/row grid items-center border-b border-border/70 whitespace-nowrap outline-none',
        isCompact ? 'h-8 [--touch-height:2rem]' : 'h-10 [--touch-height:2.5rem]',
        isChosen || isOpen
          ? 'bg-primary-soft'
          : 'has-[[data-opens-row]:focus-visible]:bg-hover has-[a:focus-visible]:bg-hover hover:bg-hover',
      )}
    >
      <div role="cell" className="flex ps-[max(12px,var(--part-margin,1.5rem))]">
        {onChoose && (
          <Checkbox
            label={t('selectRow', 'Select {{name}}', { name })}
            hideLabel
            value={isChosen ?? false}
            onClick={(event) => (isSpan.current = event.shiftKey)}
            onChange={(isOn) => onChoose(isOn, isSpan.current)}
          />
        )}
      </div>
      {columns.map(({ id, cell, isEnd }) => (
        <div
          key={id}
          role="cell"
          className={classes(
            'min-w-0 overflow-x-clip px-3 text-ellipsis',
            // Each text is cut off at its own end, also a Latin one among Arabic ones.
            isEnd
              ? 'tnum text-end font-medium'
              : 'rtl:[text-align:-webkit-match-parent] rtl:[text-align:match-parent] rtl:[unicode-bidi:plaintext]',
          )}
        >
          {cell(row) || <span className="text-subtle-foreground">—</span>}
        </div>
      ))}
      <div role="cell" className="flex justify-end pe-4">
        {menu && menu.length > 0 && (
          <span className="opacity-0 group-hover/row:opacity-100 focus-within:opacity-100 has-data-[state=open]:opacity-100 pointer-coarse:opacity-100">
            <MoreMenu name={name} size="sm" entries={menu} />
          </span>
        )}
      </div>
    </div>
  )
}
