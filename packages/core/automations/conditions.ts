import { isId } from '~/packages/core/isId'
import { text, type Text } from '~/packages/core/text'
import type { Condition } from './workflowNode'
import { writeValue } from './writeValue'

export type Operator = { value: string; label: Text }

const isEqual = { value: 'equals', label: text('automations:operator.equals', 'equals') }
const isOther = { value: 'not_equals', label: text('automations:operator.notEquals', 'does not equal') }
const contains = { value: 'contains', label: text('automations:operator.contains', 'contains') }
const isEmpty = { value: 'is_empty', label: text('automations:operator.isEmpty', 'is empty') }
const isFilled = { value: 'is_not_empty', label: text('automations:operator.isNotEmpty', 'is not empty') }

const operators: Record<string, Operator[]> = {
  number: [
    isEqual,
    isOther,
    { value: 'gt', label: text('automations:operator.greater', 'greater than') },
    { value: 'lt', label: text('automations:operator.less', 'less than') },
    isEmpty,
    isFilled,
  ],
  boolean: [
    { value: 'is_true', label: text('automations:operator.isTrue', 'is true') },
    { value: 'is_false', label: text('automations:operator.isFalse', 'is false') },
  ],
  array: [contains, isEmpty, isFilled],
  date: [
    { value: 'before', label: text('automations:operator.before', 'before') },
    { value: 'after', label: text('automations:operator.after', 'after') },
    isEmpty,
    isFilled,
  ],
}
const forTexts = [isEqual, isOther, contains, isEmpty, isFilled]

/** How a field of this kind can be compared. */
export const conditionOperatorsFor = (fieldType: string): Operator[] => operators[fieldType] ?? forTexts

/** Whether anything is compared with; "is empty" needs no value. */
export const needsValue = (operator: string) => !operator.startsWith('is_')

/** Of a field what a condition asks for: its id, or its name where that was written. */
export const comparedValue = (values: Record<string, unknown>, field = '', wanted = ''): unknown =>
  (isId(wanted) ? values[`${field}_id`] : undefined) ?? values[field]

const plain = (value: unknown) => writeValue(value).trim().toLowerCase()

/** Whether a value of a record is as a condition wants it. Texts are the same whatever their capitals. */
export function isMet({ operator, value: wanted }: Pick<Condition, 'operator' | 'value'>, value: unknown): boolean {
  const hasNothing = value === null || value === undefined || plain(value) === ''
  const isNumber = typeof value === 'number'
  const isSame = isNumber ? value === Number(wanted) : plain(value) === plain(wanted)
  switch (operator) {
    case 'equals':
      return !hasNothing && isSame
    case 'not_equals':
      return hasNothing || !isSame
    case 'contains':
      return Array.isArray(value)
        ? value.some((item) => plain(item) === plain(wanted))
        : plain(value).includes(plain(wanted))
    case 'gt':
      return !hasNothing && Number(value) > Number(wanted)
    case 'lt':
      return !hasNothing && Number(value) < Number(wanted)
    case 'before':
      return !hasNothing && writeValue(value).slice(0, 10) < (wanted ?? '')
    case 'after':
      return !hasNothing && writeValue(value).slice(0, 10) > (wanted ?? '')
    case 'is_true':
      return value === true
    case 'is_false':
      return value !== true
    case 'is_empty':
      return hasNothing
    case 'is_not_empty':
      return !hasNothing
    default:
      return false
  }
}
