import type { Table } from './schemaCache'

/** Collects what belongs to one SQL text. */
export type Statement = {
  values: unknown[]
  /** Takes a value and gives back the place that stands for it in the text. */
  bind: (value: unknown) => string
  nextAlias: () => string
}

export function newStatement(): Statement {
  const values: unknown[] = []
  let aliases = 0
  return { values, bind: (value) => `$${values.push(value)}`, nextAlias: () => `t${++aliases}` }
}

/** Rows in a statement: what they are made of, and the name they go by there. */
export type Rows = { statement: Statement; table: Table; alias: string }

export const quote = (name: string) => `"${name.replaceAll('"', '""')}"`

export const tableName = (table: Table) => `public.${quote(table.name)}`
