/** Puts the values into the places of `{{name}}`, as they are. Of a value that is missing nothing is written. */
export const fillPlaceholders = (text: string, values: Record<string, unknown>): string =>
  text.replace(/\{\{(\w+)\}\}/g, (place, name: string) => (name in values ? [values[name]].join('') : place))
