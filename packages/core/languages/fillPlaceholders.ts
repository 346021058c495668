const nothing: unknown[] = [undefined, null]

/** Puts the values into the places of `{{name}}`, as they are. */
export function fillPlaceholders(text: string, values: Record<string, unknown>): string {
  const written = (value: unknown) => (nothing.includes(value) ? '' : String(value))
  return text.replace(/\{\{(\w+)\}\}/g, (place, name: string) => (name in values ? written(values[name]) : place))
}
