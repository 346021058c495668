import type { Table } from './schemaCache'

/** A column, or a value inside its JSON. */
export type Path = { column: string; steps: { key: string | number; asText: boolean }[] }

export type Field = { kind: 'field'; path: Path; alias?: string; cast?: string }

/** Records of another table inside each row; `isSpread` puts their columns beside the row's own. */
export type Embed = {
  kind: 'embed'
  target: string
  alias?: string
  hint?: string
  isInner: boolean
  isSpread: boolean
  query: Query
}

export type Item = { kind: 'all' } | Field | Embed

export type Test = {
  kind: 'test'
  path: Path
  isNegated: boolean
  operator: string
  /** The text search configuration, or `any` and `all` for a list of values. */
  option?: string
  value: string | string[]
}

export type Group = { kind: 'and' | 'or'; isNegated: boolean; conditions: Condition[] }

export type Condition = Test | Group

export type Order = { path: Path; embed?: string; direction: string; nulls: string }

/** What a request wants of one table. */
export type Query = { items: Item[]; where: Condition[]; order: Order[]; limit?: number; offset?: number }

export const nameOf = (embed: Embed): string => embed.alias ?? embed.target

export const embedsOf = (query: Query): Embed[] => query.items.filter((item) => item.kind === 'embed')

/** Whether a query names the key of a row, by which it is found whatever else is asked. */
export const isByKey = ({ primary_key: key }: Table, { where }: Query) =>
  key.length > 0 &&
  key.every((column) =>
    where.some(
      (test) =>
        test.kind === 'test' &&
        test.path.column === column &&
        test.path.steps.length === 0 &&
        test.operator === 'eq' &&
        !test.option &&
        !test.isNegated,
    ),
  )
