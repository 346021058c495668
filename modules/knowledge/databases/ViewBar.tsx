import { ArrowUpDown, Group, KanbanSquare, ListFilter, Plus, Search, Table2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { SearchField } from '~/shared/ui/SearchField'
import { Tabs } from '~/shared/ui/Tabs'
import { iconOf, type ShownColumn } from './columns'
import type { Property, Question } from './databases'
import type { View } from './databasesData'
import { FilterMenu } from './FilterMenu'

type Props = {
  label: string
  views: View[]
  view: View
  columns: ShownColumn[]
  question: Question
  onView: (viewId: string) => void
  /** Asks for the moment; the view stays as it is. */
  onAsk: (change: Partial<Question>) => void
  onFilter: (property: Property) => void
  /** What whoever writes can do. */
  acts?: {
    onNewView: (kind: View['kind']) => void
    onRenameView: (view: View) => void
    onDeleteView: (view: View) => void
    onShowColumn: (property: Property) => void
    onNewRow: () => void
  }
}

/** The views of a database as tabs, and what can be asked of its rows. */
export function ViewBar({ label, views, view, columns, question, onView, onAsk, onFilter, acts }: Props) {
  const { t } = useTranslation('kb')
  const [isSearching, setSearching] = useState(false)
  const untitled = { table: t('database.table', 'Table'), board: t('database.board', 'Board') }
  const iconFor = { table: Table2, board: KanbanSquare }
  const properties = columns.map(({ property }) => property)
  const hidden = columns.filter(({ isHidden }) => isHidden)
  const grouping = properties.find(({ id }) => id === question.group_by)
  const [sort] = question.sorts
  return (
    <div className="flex items-center gap-2 pb-2 max-md:-mx-4 max-md:overflow-x-auto max-md:px-4 max-md:[scrollbar-width:none] md:flex-wrap">
      <div className="min-w-0 max-md:shrink-0">
        <Tabs
          variant="segmented"
          label={label}
          tabs={views.map(({ id, name, kind }) => ({ value: id, label: name || untitled[kind], icon: iconFor[kind] }))}
          value={view.id}
          onChange={onView}
        />
      </div>
      {acts && (
        <>
          <DropdownMenu
            trigger={<IconButton icon={Plus} size="sm" label={t('database.newView', 'New view')} />}
            entries={(['table', 'board'] as const).map((kind) => ({
              label: untitled[kind],
              icon: iconFor[kind],
              onSelect: () => acts.onNewView(kind),
            }))}
          />
          <MoreMenu
            size="sm"
            label={t('database.viewMenu', 'This view')}
            entries={[
              { label: t('database.renameView', 'Rename view'), onSelect: () => acts.onRenameView(view) },
              views.length > 1 && {
                label: t('database.deleteView', 'Delete view'),
                danger: true,
                onSelect: () => acts.onDeleteView(view),
              },
              hidden.length > 0 && { heading: t('database.hidden', 'Show a hidden column') },
              ...hidden.map(({ property }) => ({
                label: property.name,
                icon: iconOf(property),
                onSelect: () => acts.onShowColumn(property),
              })),
            ]}
          />
        </>
      )}
      <span className="flex-1" />
      {isSearching || question.search ? (
        <span className="w-44">
          <SearchField
            // oxlint-disable-next-line jsx-a11y/no-autofocus -- it stands in the place of the button that was just pressed
            autoFocus
            size="sm"
            label={t('database.search', 'Search rows')}
            value={question.search ?? ''}
            onChange={(search) => onAsk({ search })}
            onBlur={() => setSearching(false)}
          />
        </span>
      ) : (
        <IconButton
          icon={Search}
          size="sm"
          label={t('database.search', 'Search rows')}
          onClick={() => setSearching(true)}
        />
      )}
      <FilterMenu icon={ListFilter} {...{ properties, onFilter }} />
      <DropdownMenu
        align="end"
        trigger={
          <Button size="sm" variant="ghost" icon={ArrowUpDown}>
            {t('database.sort', 'Sort')}
          </Button>
        }
        entries={[
          ...properties.map((property) => ({
            label: property.name,
            icon: iconOf(property),
            checked: property.id === sort?.property_id,
            onSelect: () => onAsk({ sorts: [{ property_id: property.id, direction: sort?.direction ?? 'asc' }] }),
          })),
          sort && 'line',
          ...(sort
            ? (['asc', 'desc'] as const).map((direction) => ({
                label: direction === 'asc' ? t('database.up', 'Ascending') : t('database.down', 'Descending'),
                checked: sort.direction === direction,
                onSelect: () => onAsk({ sorts: [{ ...sort, direction }] }),
              }))
            : []),
          sort && { label: t('database.unsorted', 'Not sorted'), onSelect: () => onAsk({ sorts: [] }) },
        ]}
      />
      <DropdownMenu
        align="end"
        trigger={
          <Button size="sm" variant="ghost" icon={Group}>
            {t('database.group', 'Group')} {grouping && <span className="text-foreground">{grouping.name}</span>}
          </Button>
        }
        entries={[
          ...properties.slice(1).map((property) => ({
            label: property.name,
            icon: iconOf(property),
            checked: property.id === question.group_by,
            onSelect: () => onAsk({ group_by: property.id }),
          })),
          grouping && 'line',
          grouping && { label: t('database.ungrouped', 'Not grouped'), onSelect: () => onAsk({ group_by: null }) },
        ]}
      />
      {acts && (
        <Button size="sm" icon={Plus} onClick={() => acts.onNewRow()}>
          {t('database.new', 'New')}
        </Button>
      )}
    </div>
  )
}
