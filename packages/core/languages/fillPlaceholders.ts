/** Puts the values into the places of `{{name}}`, as they are. */
export function fillPlaceholders(text: string, values: Record<string, unknown>): string {
  return text.replace(/\{\{(\w+)\}\}/g, (place, name: string) => (name in values ? String(values[name]) : place))
}
