import { GripVertical, type LucideIcon, X } from 'lucide-react'
import { type DragEvent, type ReactNode, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'

/** What is carried is the name of a field. */
export const fieldType = 'application/x-pivot-field'

type Props = {
  title: string
  icon: LucideIcon
  fields: string[]
  onRemove: (field: string, at: number) => void
  /** A field was dropped, before the one at a place. */
  onDrop?: (field: string, at: number) => void
  /** In place of the name of a field. */
  nameOf?: (field: string, at: number) => ReactNode
  /** How a field is used, such as its sum. */
  detailOf?: (field: string, at: number) => ReactNode
  /** Adds fields without dragging. */
  adding?: ReactNode
}

/** A part of a pivot table, into which fields are dragged. */
export function PivotFieldZone({ title, icon: Icon, fields, onRemove, onDrop, nameOf, detailOf, adding }: Props) {
  const { t } = useTranslation('sheets')
  const [isOver, setOver] = useState(false)
  const drop = (event: DragEvent, at: number) => {
    const field = event.dataTransfer.getData(fieldType)
    if (!field) return
    event.preventDefault()
    event.stopPropagation()
    setOver(false)
    onDrop?.(field, at)
  }
  return (
    // The menu of the zone does the same by keyboard.
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions
    <section
      aria-label={title}
      onDragOver={(event) => {
        if (!event.dataTransfer.types.includes(fieldType)) return
        event.preventDefault()
        setOver(true)
      }}
      onDragLeave={(event) => !event.currentTarget.contains(event.relatedTarget as Node) && setOver(false)}
      onDrop={(event) => drop(event, fields.length)}
      className="grid gap-1.5 border-b px-4 py-3"
    >
      <div className="flex h-7 items-center gap-2">
        <Icon size={16} aria-hidden className="text-muted-foreground" />
        <h3 className="flex-1 text-sm font-semibold">{title}</h3>
        {adding}
      </div>
      <ul className={classes('grid gap-1 rounded-md', isOver && 'bg-primary-soft')}>
        {fields.map((field, at) => (
          // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions
          <li
            // One field may be there twice, with its sum and its count.
            // oxlint-disable-next-line react/no-array-index-key
            key={`${field} ${at}`}
            draggable
            onDragStart={(event) => event.dataTransfer.setData(fieldType, field)}
            onDrop={(event) => drop(event, at)}
            className="flex min-h-8 min-w-0 cursor-grab items-center gap-1 rounded-md border bg-card ps-1 text-sm"
          >
            <GripVertical size={14} aria-hidden className="shrink-0 text-subtle-foreground" />
            {nameOf?.(field, at) ?? <span className="min-w-0 flex-1 truncate">{field}</span>}
            {detailOf?.(field, at)}
            <IconButton
              size="sm"
              icon={X}
              label={t('pivot.remove', 'Remove {{field}}', { field })}
              onClick={() => onRemove(field, at)}
            />
          </li>
        ))}
        {fields.length === 0 && (
          <li
            className={classes(
              'flex h-9 items-center justify-center rounded-md border border-dashed text-xs text-subtle-foreground',
              isOver && 'border-primary text-primary-text',
            )}
          >
            {t('pivot.dropFieldsHere', 'Drop fields here')}
          </li>
        )}
      </ul>
    </section>
  )
}
