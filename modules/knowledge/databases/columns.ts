import {
  AlignLeft,
  Calendar,
  CircleDot,
  Coins,
  Hash,
  Link2,
  type LucideIcon,
  Percent,
  SquareCheck,
  Tag,
  Tags,
} from 'lucide-react'
import type { Translate } from '~/packages/core/translations'
import type { ColumnChange } from './databaseChanges'
import type { FieldType, Filter, Operator, Property, Question } from './databases'
import type { View } from './databasesData'

export const [narrowest, widest] = [80, 600]

const icons: Record<FieldType, LucideIcon> = {
  text: AlignLeft,
  url: Link2,
  number: Hash,
  checkbox: SquareCheck,
  select: Tag,
  multi_select: Tags,
  date: Calendar,
  status: CircleDot,
}
export const iconOf = ({ field_type }: Pick<Property, 'field_type'>): LucideIcon => icons[field_type]

type NewColumn = { label: string; icon: LucideIcon; column: ColumnChange }

/** All kinds of columns that people can add. */
export function newColumns(t: Translate): NewColumn[] {
  const plain = (field_type: FieldType, label: string): NewColumn => ({
    label,
    icon: icons[field_type],
    column: { field_type, config: {} },
  })
  const state = (name: string, color: string) => ({
    id: crypto.randomUUID(),
    name,
    options: [{ id: crypto.randomUUID(), name, color }],
  })
  const number = t('kb:database.number', 'Number')
  return [
    plain('text', t('kb:database.text', 'Text')),
    { ...plain('number', number), column: { field_type: 'number', config: { format: 'number' } } },
    {
      label: t('kb:database.percent', 'Percent'),
      icon: Percent,
      column: { field_type: 'number', config: { format: 'percent' } },
    },
    {
      label: t('kb:database.money', 'Money'),
      icon: Coins,
      column: { field_type: 'number', config: { format: 'currency' } },
    },
    plain('checkbox', t('kb:database.checkbox', 'Checkbox')),
    plain('select', t('kb:database.choice', 'Choice')),
    plain('multi_select', t('kb:database.choices', 'Several choices')),
    {
      label: t('kb:database.status', 'Status'),
      icon: icons.status,
      column: {
        field_type: 'status',
        config: {
          groups: [
            state(t('kb:database.toDo', 'To do'), '#6f7480'),
            state(t('kb:database.inProgress', 'In progress'), '#b7791f'),
            state(t('kb:database.done', 'Done'), '#1f8a5b'),
          ],
        },
      },
    },
    plain('date', t('kb:database.date', 'Date')),
    plain('url', t('kb:database.url', 'Web address')),
  ]
}

/** What a filter of a column can ask. */
const operators: Record<FieldType, Operator[]> = {
  text: ['contains', 'not_contains', 'equals', 'not_equals', 'is_empty', 'is_not_empty'],
  url: ['contains', 'not_contains', 'is_empty', 'is_not_empty'],
  number: ['equals', 'not_equals', 'greater_than', 'less_than', 'is_empty', 'is_not_empty'],
  checkbox: ['is_checked', 'is_not_checked'],
  select: ['equals', 'not_equals', 'is_empty', 'is_not_empty'],
  status: ['equals', 'not_equals', 'is_empty', 'is_not_empty'],
  multi_select: ['contains', 'not_contains', 'is_empty', 'is_not_empty'],
  date: ['equals', 'not_equals', 'is_empty', 'is_not_empty'],
}
export const operatorsOf = ({ field_type }: Property): Operator[] => operators[field_type]

export const needsValue = (operator: Operator) => !operator.startsWith('is_')

/** A filter whose value is not chosen yet. */
export const isResting = ({ operator, value }: Filter) =>
  needsValue(operator) && (value === undefined || value === null || value === '')

/** The part of a question that has an effect. Of a deleted column nobody could see that it narrows the rows. */
export function effectiveQuestion({ filters, sorts, group_by, search }: Question, properties: Property[]): Question {
  const known = new Set(properties.flatMap(({ id, is_deleted }) => (is_deleted ? [] : [id])))
  return {
    filters: filters.filter((filter) => known.has(filter.property_id) && !isResting(filter)),
    sorts: sorts.filter(({ property_id }) => known.has(property_id)),
    group_by: group_by && known.has(group_by) ? group_by : null,
    search,
  }
}

export function operatorName(operator: Operator, t: Translate): string {
  const names: Record<Operator, string> = {
    equals: t('kb:database.is', 'is'),
    not_equals: t('kb:database.isNot', 'is not'),
    contains: t('kb:database.contains', 'contains'),
    not_contains: t('kb:database.containsNot', 'does not contain'),
    is_empty: t('kb:database.isEmpty', 'is empty'),
    is_not_empty: t('kb:database.isNotEmpty', 'is not empty'),
    is_checked: t('kb:database.isChecked', 'is checked'),
    is_not_checked: t('kb:database.isNotChecked', 'is not checked'),
    greater_than: t('kb:database.isMore', 'is more than'),
    less_than: t('kb:database.isLess', 'is less than'),
  }
  return names[operator]
}

export type ShownColumn = { property: Property; width: number; place: number; isHidden: boolean }

const widths: Record<FieldType, number> = {
  text: 200,
  url: 200,
  number: 120,
  checkbox: 112,
  select: 128,
  multi_select: 216,
  date: 128,
  status: 128,
}

/** The columns as a view shows them, the title first. Those that nobody has moved stand as they were made. */
export function columnsOf(properties: Property[], { columns }: Pick<View, 'columns'>): ShownColumn[] {
  const [title, ...others] = properties.map((property, index) => {
    const { width, place = index, is_hidden: isHidden = false } = columns[property.id] ?? {}
    const usual = index === 0 ? 240 : widths[property.field_type]
    return { property, place, isHidden: isHidden && index > 0, width: width ?? usual }
  })
  const shown = others.filter(({ property }) => !property.is_deleted).toSorted((a, b) => a.place - b.place)
  return title ? [title, ...shown] : shown
}

/** Where a column comes to stand that changes its place with its neighbour. */
export function placeBeside(columns: ShownColumn[], id: string, step: 1 | -1): number | undefined {
  const visible = columns.slice(1).filter(({ isHidden }) => !isHidden)
  const at = visible.findIndex(({ property }) => property.id === id)
  const [next, beyond] = [visible[at + step], visible[at + step * 2]]
  if (at === -1 || !next) return undefined
  return beyond ? (next.place + beyond.place) / 2 : next.place + step
}
