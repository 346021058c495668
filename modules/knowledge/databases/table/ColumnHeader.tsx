/* A table could not leave out the rows that are out of view. */
/* oxlint-disable jsx-a11y/prefer-tag-over-role */
import { ArrowDown, ArrowLeft, ArrowRight, ArrowUp, EyeOff, Hash, Pencil, Tags, Trash2 } from 'lucide-react'
import { createElement } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { ColumnEdge } from '~/shared/ui/ColumnEdge'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { isAtEnd } from '~/modules/knowledge/databases/cells/CellEditor'
import { iconOf, narrowest, widest } from '~/modules/knowledge/databases/columns'
import { optionsOf, type Property, type Sort } from '~/modules/knowledge/databases/databases'

type HandleProps = {
  columnId: string
  width: number
  minWidth?: number
  maxWidth?: number
  onResize: (columnId: string, width: number) => void
  onResizeEnd: (columnId: string, width: number) => void
  onDoubleClick: (columnId: string) => void
}

/** The edge by which a column is pulled. A double click makes it as wide as what stands in it. */
export function ColumnResizeHandle({
  columnId,
  width,
  minWidth = narrowest,
  maxWidth = widest,
  onResize,
  onResizeEnd,
  onDoubleClick,
}: HandleProps) {
  return (
    <ColumnEdge
      onWidth={(next) => {
        if (next === undefined) onDoubleClick(columnId)
        else onResize(columnId, Math.round(Math.min(maxWidth, Math.max(minWidth, next))))
      }}
      onEnd={() => onResizeEnd(columnId, width)}
    />
  )
}

/** What whoever writes can do with a column. */
export type ColumnActs = {
  onRename: (property: Property) => void
  onFormat: (property: Property, format: string) => void
  onChoices: (property: Property) => void
  onMove: (property: Property, step: 1 | -1) => void
  onHide: (property: Property) => void
  onDelete: (property: Property) => void
}

type Props = Omit<HandleProps, 'columnId' | 'minWidth' | 'maxWidth'> & {
  property: Property
  sort: Sort | undefined
  isTitle: boolean
  onSort: (propertyId: string) => void
  acts?: ColumnActs
}

export function ColumnHeader({ property, sort, isTitle, onSort, acts, ...handle }: Props) {
  const { t } = useTranslation('kb')
  const Arrow = sort?.direction === 'desc' ? ArrowDown : ArrowUp
  const formats = [
    { format: 'number', label: t('database.number', 'Number') },
    { format: 'percent', label: t('database.percent', 'Percent') },
    { format: 'currency', label: t('database.money', 'Money') },
  ]
  return (
    <div
      role="columnheader"
      data-column-id={property.id}
      aria-sort={sort ? (sort.direction === 'desc' ? 'descending' : 'ascending') : 'none'}
      style={{ minWidth: narrowest }}
      className={classes(
        'group/column relative flex h-full items-center bg-card',
        isTitle && 'sticky start-0 z-1',
        sort && 'text-foreground',
      )}
    >
      <button
        type="button"
        onClick={() => onSort(property.id)}
        className={classes(
          'ring-inset-focus flex h-full min-w-0 flex-1 items-center gap-1.5 px-3 hover:text-foreground',
          isAtEnd(property) && 'justify-end',
        )}
      >
        {createElement(iconOf(property), { size: 14, className: 'shrink-0', 'aria-hidden': true })}
        <span className="truncate">{property.name}</span>
        {sort && <Arrow size={14} strokeWidth={2} className="shrink-0 text-primary-text" aria-hidden />}
      </button>
      {acts && (
        <span className="absolute end-2 bg-card opacity-0 group-hover/column:opacity-100 focus-within:opacity-100 has-data-[state=open]:opacity-100 pointer-coarse:static pointer-coarse:opacity-100">
          <MoreMenu
            size="xs"
            name={property.name}
            entries={[
              { label: t('database.rename', 'Rename'), icon: Pencil, onSelect: () => acts.onRename(property) },
              property.field_type === 'number' && {
                label: t('database.showAs', 'Show as'),
                icon: Hash,
                entries: formats.map(({ format, label }) => ({
                  label,
                  checked: (property.config.format ?? 'number') === format,
                  onSelect: () => acts.onFormat(property, format),
                })),
              },
              optionsOf(property).length > 0 && {
                label: t('database.editChoices', 'Edit choices'),
                icon: Tags,
                onSelect: () => acts.onChoices(property),
              },
              ...(isTitle
                ? []
                : ([
                    {
                      label: t('database.moveBack', 'Move left'),
                      icon: ArrowLeft,
                      onSelect: () => acts.onMove(property, -1),
                    },
                    {
                      label: t('database.moveOn', 'Move right'),
                      icon: ArrowRight,
                      onSelect: () => acts.onMove(property, 1),
                    },
                    {
                      label: t('database.hide', 'Hide in this view'),
                      icon: EyeOff,
                      onSelect: () => acts.onHide(property),
                    },
                    'line',
                    {
                      label: t('database.deleteColumn', 'Delete column'),
                      icon: Trash2,
                      danger: true,
                      onSelect: () => acts.onDelete(property),
                    },
                  ] as const)),
            ]}
          />
        </span>
      )}
      <ColumnResizeHandle columnId={property.id} {...handle} />
    </div>
  )
}
