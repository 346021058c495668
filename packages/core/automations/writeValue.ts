/** A value as it stands in a text. Of a record that is its name. */
export function writeValue(value: unknown): string {
  if (value === null || value === undefined) return ''
  if (Array.isArray(value)) return value.map(writeValue).join(', ')
  if (typeof value === 'object') return 'name' in value ? writeValue(value.name) : ''
  return typeof value === 'string' ? value : JSON.stringify(value)
}
