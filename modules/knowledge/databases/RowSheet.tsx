import { Trash2, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { Sheet } from '~/shared/ui/Sheet'
import { CellEditor } from './cells/CellEditor'
import type { Writing } from './cells/cellText'
import { iconOf } from './columns'
import { type Property, type Row, titleOf } from './databases'
import type { RowActs } from './table/TableRow'

type Props = Omit<RowActs, 'onOpen'> & {
  row: Row
  properties: Property[]
  writing: Writing
  onClose: () => void
  onDelete?: (row: Row) => void
}

/** A row beside its page, with all its fields. */
export function RowSheet({ row, properties, writing, onWrite, onCreate, onDelete, onClose }: Props) {
  const { t } = useTranslation('kb')
  const title = titleOf(row, properties[0]) || t('boardView.untitled', 'Untitled')
  return (
    <Sheet
      title={title}
      isModal={false}
      onClose={onClose}
      actions={
        onDelete && (
          <IconButton icon={Trash2} label={t('database.deleteRow', 'Delete row')} onClick={() => onDelete(row)} />
        )
      }
    >
      <dl data-beside className="p-4">
        {properties.map((property) => {
          const Icon = iconOf(property)
          return (
            <div key={property.id} className="grid min-h-10 grid-cols-[8rem_1fr] items-center gap-1 text-sm">
              <dt className="flex min-w-0 items-center gap-2 text-muted-foreground">
                <Icon size={14} className="shrink-0" aria-hidden />
                <span className="truncate">{property.name}</span>
              </dt>
              <dd className="flex h-9 min-w-0 items-center rounded-sm hover:bg-hover">
                <CellEditor
                  property={property}
                  value={row.properties[property.id]}
                  rowName={title}
                  writing={writing}
                  onChange={onWrite && ((value) => onWrite(row, property, value))}
                  onCreate={onCreate && ((option, group) => onCreate(property, option, group))}
                />
                {onWrite && row.properties[property.id] !== undefined && property.field_type !== 'checkbox' && (
                  <IconButton
                    icon={X}
                    size="xs"
                    label={t('database.clearCell', 'Clear {{column}}', { column: property.name })}
                    onClick={() => onWrite(row, property, null)}
                  />
                )}
              </dd>
            </div>
          )
        })}
      </dl>
    </Sheet>
  )
}
