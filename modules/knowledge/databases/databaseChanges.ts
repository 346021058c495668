import type { Cell, FieldType, Option, Property, Row } from './databases'
import type { ColumnLook, Database, View } from './databasesData'

export type ColumnChange = {
  name?: string
  is_deleted?: boolean
  format?: string
  /** Only of a new column. */
  field_type?: FieldType
  config?: Property['config']
  /** A further choice, in a status within a group; or a known one with another name or colour. */
  option?: Option
  group?: string
}

export type ViewChange = Partial<Pick<View, 'name' | 'filters' | 'sorts' | 'group_by'>>

/** One thing that somebody does to a database, with all it takes to undo it. */
export type DatabaseChange =
  | { kind: 'cell'; rowId: string; propertyId: string; value: Cell | null; previous: Cell | null }
  | { kind: 'row'; row: Row; isThere: boolean }
  | { kind: 'column'; propertyId: string; next: ColumnChange; previous: ColumnChange }
  | { kind: 'look'; viewId: string; propertyId: string; next: ColumnLook; previous: ColumnLook }
  | { kind: 'view'; viewId: string; next: ViewChange; previous: ViewChange }
  | { kind: 'whole view'; view: View; isThere: boolean }
  | { kind: 'title'; next: string | null; previous: string | null }

export function invertChange(change: DatabaseChange): DatabaseChange {
  switch (change.kind) {
    case 'cell':
      return { ...change, value: change.previous, previous: change.value }
    case 'row':
    case 'whole view':
      return { ...change, isThere: !change.isThere }
    case 'column':
      return { ...change, next: change.previous, previous: change.next }
    case 'look':
      return { ...change, next: change.previous, previous: change.next }
    case 'view':
      return { ...change, next: change.previous, previous: change.next }
    case 'title':
      return { ...change, next: change.previous, previous: change.next }
  }
}

const withOption = (options: Option[], option: Option): Option[] =>
  options.some(({ id }) => id === option.id)
    ? options.map((one) => (one.id === option.id ? option : one))
    : [...options, option]

function changeColumn(property: Property, { option, group, format, config, ...next }: ColumnChange): Property {
  const changed = { ...property, ...next, config: { ...property.config, ...config, ...(format && { format }) } }
  if (!option) return changed
  const { options = [], groups } = changed.config
  if (!groups) return { ...changed, config: { ...changed.config, options: withOption(options, option) } }
  const place = Math.max(
    0,
    groups.findIndex((one) => one.id === group || one.options.some(({ id }) => id === option.id)),
  )
  const filled = groups.map((one, index) =>
    index === place ? { ...one, options: withOption(one.options, option) } : one,
  )
  return { ...changed, config: { ...changed.config, groups: filled } }
}

/** The rows with a change in them. Where only a part of them is here, a new one comes with the next reading. */
export function changeRows(rows: Row[], change: DatabaseChange): Row[] {
  if (change.kind === 'cell') {
    const { rowId, propertyId, value } = change
    return rows.map((row) =>
      row.id === rowId ? { ...row, properties: { ...row.properties, [propertyId]: value ?? undefined } } : row,
    )
  }
  if (change.kind !== 'row') return rows
  const others = rows.filter(({ id }) => id !== change.row.id)
  return change.isThere ? [...others, change.row] : others
}

/** A database as it is once the change is stored. */
export function changeDatabase(database: Database, change: DatabaseChange): Database {
  switch (change.kind) {
    case 'cell':
    case 'row':
      return { ...database, rows: database.rows && changeRows(database.rows, change) }
    case 'column': {
      const { propertyId, next } = change
      const { properties } = database
      const isKnown = properties.some(({ id }) => id === propertyId)
      const added: Property = { id: propertyId, name: '', field_type: 'text', config: {} }
      const all = isKnown ? properties : [...properties, added]
      return { ...database, properties: all.map((one) => (one.id === propertyId ? changeColumn(one, next) : one)) }
    }
    case 'look': {
      const { viewId, propertyId, next } = change
      const views = database.views.map((view) =>
        view.id === viewId
          ? { ...view, columns: { ...view.columns, [propertyId]: { ...view.columns[propertyId], ...next } } }
          : view,
      )
      return { ...database, views }
    }
    case 'view': {
      const { viewId, next } = change
      return { ...database, views: database.views.map((view) => (view.id === viewId ? { ...view, ...next } : view)) }
    }
    case 'whole view': {
      const others = database.views.filter(({ id }) => id !== change.view.id)
      return { ...database, views: change.isThere ? [...others, change.view] : others }
    }
    case 'title':
      return { ...database, title: change.next }
  }
}
