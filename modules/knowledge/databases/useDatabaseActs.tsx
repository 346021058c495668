import { useCallback, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { NameDialog } from '~/modules/knowledge/services/NameDialog'
import { showToast } from '~/shared/ui/showToast'
import { ChoicesDialog } from './ChoicesDialog'
import { columnsOf, placeBeside } from './columns'
import type { ColumnChange } from './databaseChanges'
import type { Cell, Option, Property, Question, Row } from './databases'
import type { ColumnLook, Database, View } from './databasesData'
import type { Perform } from './useDatabaseChanges'

type Asked = { title: string; action: string; name?: string; onSave: (name: string) => void }

/** What whoever writes in a page can do with a database in it. */
export function useDatabaseActs(database: Database, view: View | undefined, perform: Perform) {
  const { t } = useTranslation('kb')
  const [asked, ask] = useState<Asked>()
  /** The column whose choices are being changed. */
  const [listed, list] = useState<Property>()
  const { properties, title } = database
  const look = (property: Property, next: ColumnLook) => {
    if (!view) return
    const previous = view.columns[property.id] ?? {}
    perform({ kind: 'look', viewId: view.id, propertyId: property.id, next, previous })
  }
  const rename = t('database.rename', 'Rename')

  /** These stay the same, so that a row is drawn anew only when it changes. */
  const onWrite = useCallback(
    (row: Row, { id: propertyId }: Property, value: Cell | null) => {
      const previous = row.properties[propertyId] ?? null
      if (JSON.stringify(previous) === JSON.stringify(value)) return
      perform({ kind: 'cell', rowId: row.id, propertyId, value, previous })
    },
    [perform],
  )
  const onCreate = useCallback(
    ({ id }: Property, option: Option, group?: string) =>
      perform({ kind: 'column', propertyId: id, next: { option, group }, previous: {} }),
    [perform],
  )
  const columnActs = {
    onRename: (property: Property) =>
      ask({
        title: t('database.renameColumn', 'Rename column'),
        action: rename,
        name: property.name,
        onSave: (name) =>
          perform({ kind: 'column', propertyId: property.id, next: { name }, previous: { name: property.name } }),
      }),
    onFormat: ({ id, config }: Property, format: string) =>
      perform({ kind: 'column', propertyId: id, next: { format }, previous: { format: config.format ?? 'number' } }),
    onChoices: list,
    onMove: (property: Property, step: 1 | -1) => {
      const place = view && placeBeside(columnsOf(properties, view), property.id, step)
      if (place !== undefined) look(property, { place })
    },
    onHide: (property: Property) => look(property, { is_hidden: true }),
    onDelete: (property: Property) =>
      perform({
        kind: 'column',
        propertyId: property.id,
        next: { is_deleted: true },
        previous: { is_deleted: false },
      }),
  }
  return {
    onWrite,
    onCreate,
    columnActs,
    onWidth: (propertyId: string, width: number) => {
      const property = properties.find(({ id }) => id === propertyId)
      if (property) look(property, { width })
    },
    onShowColumn: (property: Property) => look(property, { is_hidden: false }),
    onNewColumn: (label: string, column: ColumnChange) =>
      ask({
        title: t('database.newColumn', 'New column'),
        action: t('database.add', 'Add'),
        name: label,
        onSave: (name) =>
          perform({
            kind: 'column',
            propertyId: crypto.randomUUID(),
            next: { ...column, name, is_deleted: false },
            previous: { is_deleted: true },
          }),
      }),
    onNewRow: (cells: Row['properties']) => {
      const id = crypto.randomUUID()
      const last = database.rows?.reduce((most, row) => Math.max(most, row.sort_order ?? 0), -1)
      const sort_order = last === undefined ? null : last + 1
      perform({ kind: 'row', row: { id, properties: cells, sort_order }, isThere: true })
      return id
    },
    onDelete: (row: Row) => {
      perform({ kind: 'row', row, isThere: false })
      const undo = { label: t('common:undo', 'Undo'), onClick: () => perform({ kind: 'row', row, isThere: true }) }
      showToast({ title: t('database.rowDeleted', 'Row deleted'), action: undo })
    },
    onSaveView: ({ filters, sorts, group_by }: Question) => {
      if (!view) return
      const previous = { filters: view.filters, sorts: view.sorts, group_by: view.group_by }
      perform({ kind: 'view', viewId: view.id, next: { filters, sorts, group_by }, previous })
    },
    onNewView: (kind: View['kind'], onMade: (id: string) => void) => {
      const state = properties.find(({ field_type, is_deleted }) => field_type === 'status' && !is_deleted)
      const made: View = {
        id: crypto.randomUUID(),
        name: null,
        kind,
        filters: [],
        sorts: [],
        group_by: kind === 'board' ? (state?.id ?? null) : null,
        columns: {},
        sort_order: Math.max(-1, ...database.views.map(({ sort_order }) => sort_order ?? 0)) + 1,
      }
      perform({ kind: 'whole view', view: made, isThere: true })
      onMade(made.id)
    },
    onRenameView: ({ id: viewId, name }: View) =>
      ask({
        title: t('database.renameView', 'Rename view'),
        action: rename,
        name: name ?? '',
        onSave: (next) => perform({ kind: 'view', viewId, next: { name: next }, previous: { name } }),
      }),
    onDeleteView: (one: View) => perform({ kind: 'whole view', view: one, isThere: false }),
    onTitle: (next: string) => perform({ kind: 'title', next, previous: title }),
    dialog: (
      <>
        {asked && (
          <NameDialog
            title={asked.title}
            action={asked.action}
            name={asked.name}
            onSave={async (name) => asked.onSave(name)}
            onClose={() => ask(undefined)}
          />
        )}
        {listed && (
          <ChoicesDialog
            property={listed}
            onSave={(option, previous) =>
              perform({ kind: 'column', propertyId: listed.id, next: { option }, previous: { option: previous } })
            }
            onClose={() => list(undefined)}
          />
        )}
      </>
    ),
  }
}
