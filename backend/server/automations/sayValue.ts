import type { ContextField } from '~/packages/core/automations/catalogueItems'
import { wordKey } from '~/packages/core/automations/wordKey'
import { writeValue } from '~/packages/core/automations/writeValue'
import type { Letter } from '~/packages/core/languages/letterIn'

/** A value of a record as people read it in a text: "12,500.50" and "4 March 2027", and the stage "won" by its name. */
export function sayValue(
  { type, options }: Partial<Pick<ContextField, 'type' | 'options'>>,
  value: unknown,
  { t, tag, day }: Pick<Letter, 't' | 'tag' | 'day'>,
): string {
  if (typeof value === 'number') {
    return new Intl.NumberFormat(tag, { minimumFractionDigits: Number.isInteger(value) ? 0 : 2 }).format(value)
  }
  const written = writeValue(value)
  if (type === 'date' && /^\d{4}-\d\d-\d\d$/.test(written)) return day(written)
  const label = options?.find((option) => option.value === written)?.label
  return label === undefined ? written : t(`automations:words.${wordKey(label)}`, label)
}
