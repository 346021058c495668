export type FieldDateFormat = 'dd/mm/yyyy' | 'mm/dd/yyyy'

/** A stored day in the order of the document. */
export function writeFieldDate(value: string, format: FieldDateFormat = 'dd/mm/yyyy'): string {
  const [year, month, day] = value.split('-')
  return format === 'mm/dd/yyyy' ? `${month}/${day}/${year}` : `${day}/${month}/${year}`
}
