/* A table could not leave out the rows that are out of view. */
/* oxlint-disable jsx-a11y/prefer-tag-over-role */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { FoldMark } from '~/shared/ui/FoldMark'
import { cellDisplayText, type Writing } from '~/modules/knowledge/databases/cells/cellText'
import { OptionChip } from '~/modules/knowledge/databases/cells/OptionChip'
import { type GroupValue, optionOf, type Property } from '~/modules/knowledge/databases/databases'

type NameProps = { value: GroupValue; property: Property; writing: Writing }

/** What a group is called: by its choice in its colour, or "No Kiln". */
export function GroupName({ value, property, writing }: NameProps) {
  const { t } = useTranslation('kb')
  const isEmpty = value === null || value === ''
  const option = ['select', 'status'].includes(property.field_type) ? optionOf(property, value) : undefined
  if (option) return <OptionChip option={option} isState={property.field_type === 'status'} />
  const ids = property.field_type === 'multi_select' && typeof value === 'string' ? value.split(',') : value
  return (
    <span className={classes('truncate', isEmpty ? 'text-muted-foreground italic' : 'font-medium')}>
      {isEmpty
        ? t('database.none', 'No {{column}}', { column: property.name })
        : cellDisplayText(ids, property, writing)}
    </span>
  )
}

type Props = NameProps & { count: number; isFolded: boolean; columnSpan: number; onToggle: () => void }

export function GroupHeaderRow({ count, isFolded, columnSpan, onToggle, ...name }: Props) {
  return (
    <div role="row" className="flex h-9 border-b">
      <div role="gridcell" aria-colspan={columnSpan} className="sticky start-0">
        <button
          type="button"
          aria-expanded={!isFolded}
          onClick={onToggle}
          className="ring-inset-focus flex h-full items-center gap-2 px-3 text-sm"
        >
          <FoldMark isOpen={!isFolded} />
          <GroupName {...name} />
          <span className="tnum text-xs text-muted-foreground">({count})</span>
        </button>
      </div>
    </div>
  )
}
