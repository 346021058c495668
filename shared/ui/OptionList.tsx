import { Check } from 'lucide-react'
import { useLayoutEffect, useRef, useState } from 'react'
import { inLine } from '~/packages/core/languages/inLine'
import { classes } from './classes'
import { OptionMark } from './OptionMark'
import type { Option } from './options'

type Props<Value extends string> = {
  id: string
  label: string
  options: Option<Value>[]
  /** The highlighted option; the field that holds the focus names it by `optionId`. */
  active: number
  onActive: (index: number) => void
  isChosen: (option: Option<Value>) => boolean
  onChoose: (option: Option<Value>) => void
  isMultiple?: boolean
}

type Row = { heading: string } | { index: number }

const rowsInView = 9

export const optionId = (listId: string, index: number) => `${listId}-${index}`

function rowsOf(options: Option[]): Row[] {
  return options.flatMap(({ group }, index) =>
    group && group !== options[index - 1]?.group ? [{ heading: group }, { index }] : [{ index }],
  )
}

/** The rows of every list that opens below a field. All rows are of one height, and only those in view are drawn. */
export function OptionList<Value extends string>({
  id,
  label,
  options,
  active,
  onActive,
  isChosen,
  onChoose,
  isMultiple,
}: Props<Value>) {
  const list = useRef<HTMLDivElement>(null)
  /** When it opens, the highlighted option stands in the middle; later it only stays in view. */
  const isPlaced = useRef(false)
  const [rowHeight] = useState(() => (window.matchMedia('(pointer: coarse)').matches ? 44 : 32))
  const [scrollTop, setScrollTop] = useState(0)
  const rows = rowsOf(options)
  const activeRow = rows.findIndex((row) => 'index' in row && row.index === active)
  const first = Math.max(0, Math.floor(scrollTop / rowHeight) - rowsInView)

  useLayoutEffect(() => {
    const box = list.current
    if (!box || activeRow === -1) return
    const top = activeRow * rowHeight
    const height = rowsInView * rowHeight
    if (!isPlaced.current) box.scrollTop = top - height / 2
    else if (top < box.scrollTop) box.scrollTop = activeRow === 1 ? 0 : top
    else if (top + rowHeight > box.scrollTop + height) box.scrollTop = top + rowHeight - height
    isPlaced.current = true
    setScrollTop(box.scrollTop)
  }, [activeRow, rowHeight])

  return (
    <div
      ref={list}
      id={id}
      role="listbox"
      tabIndex={-1}
      aria-label={label}
      aria-multiselectable={isMultiple}
      onMouseDown={(event) => event.preventDefault()}
      onScroll={(event) => setScrollTop(event.currentTarget.scrollTop)}
      style={{ maxHeight: rowsInView * rowHeight }}
      className="overflow-y-auto outline-none"
    >
      <div style={{ height: rows.length * rowHeight, paddingTop: first * rowHeight }}>
        {rows.slice(first, first + rowsInView * 3).map((row) => {
          if ('heading' in row) {
            return (
              <div
                key={row.heading}
                role="presentation"
                style={{ height: rowHeight }}
                className="flex items-end px-2 pb-1 text-xs text-subtle-foreground"
              >
                {row.heading}
              </div>
            )
          }
          const option = options[row.index]
          if (!option) return null
          const isOn = isChosen(option)
          return (
            // oxlint-disable-next-line jsx-a11y/click-events-have-key-events -- the field above holds the focus and the keys
            <div
              key={option.value}
              id={optionId(id, row.index)}
              role="option"
              tabIndex={-1}
              aria-selected={isOn}
              aria-disabled={option.disabled}
              aria-setsize={options.length}
              aria-posinset={row.index + 1}
              onPointerMove={() => row.index !== active && !option.disabled && onActive(row.index)}
              onClick={() => !option.disabled && onChoose(option)}
              style={{ height: rowHeight }}
              className={classes(
                'flex items-center gap-2.5 rounded-sm px-2 aria-disabled:opacity-50',
                row.index === active && 'bg-accent text-accent-foreground',
              )}
            >
              <OptionMark option={option} />
              <span className="min-w-0 flex-1 truncate">{inLine(option.label)}</span>
              {option.note && <span className="text-xs text-subtle-foreground">{option.note}</span>}
              {isOn && <Check size={16} className="shrink-0 text-primary-text" aria-hidden />}
            </div>
          )
        })}
      </div>
    </div>
  )
}
