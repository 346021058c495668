import type { Table } from './schemaCache'

/** Collects what belongs to one SQL text. */
export type Statement = {
  values: unknown[]
  /** Takes a value and gives back the place that stands for it in the text. */
  bind: (value: unknown) => string
  nextAlias: () => string
  /** How names are sorted. */
  order: string
}

/** Letters follow each other as in the language of the reader. */
const orderIn = (language: string) =>
  /^(da|n[bno])\b/i.test(language) ? 'danish_order' : /^(fi|sv)\b/i.test(language) ? 'swedish_order' : 'natural_order'

export function newStatement(language = ''): Statement {
  const values: unknown[] = []
  let aliases = 0
  return {
    values,
    bind: (value) => `$${values.push(value)}`,
    nextAlias: () => `t${++aliases}`,
    order: `collate public.${orderIn(language)}`,
  }
}

/** Rows in a statement: what they are made of, and the name they go by there. */
export type Rows = { statement: Statement; table: Table; alias: string }

export const quote = (name: string) => `"${name.replaceAll('"', '""')}"`

export const tableName = (table: Table) => `public.${quote(table.name)}`
