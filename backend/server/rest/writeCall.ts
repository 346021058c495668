import type { Procedure } from '~/backend/server/database/catalogue'
import { Problem } from './problem'
import type { Schema, Table } from './schemaCache'
import { quote, type Statement } from './statement'

/** The procedure of this name that takes these arguments. */
export function findProcedure(schema: Schema, name: string, given: string[]): Procedure {
  const procedures = schema.procedures.get(name) ?? []
  const found = procedures.filter(
    ({ arguments: known }) =>
      given.every((argument) => known.some((candidate) => candidate.name === argument)) &&
      known.every((argument) => argument.is_optional || given.includes(argument.name)),
  )
  const [procedure] = found.toSorted((left, right) => left.arguments.length - right.arguments.length)
  if (procedure) return procedure
  const written = given.length > 0 ? `(${given.join(', ')})` : ' without parameters'
  const known = procedures.map((candidate) => `${name}(${candidate.arguments.map((one) => one.name).join(', ')})`)
  throw new Problem(404, 'PGRST202', `Could not find the function public.${name}${written} in the schema cache`, {
    hint: known.length > 0 ? `Perhaps you meant to call the function public.${known.join(' or public.')}` : null,
  })
}

/** The rows that a procedure gives back, as a table; undefined for a single value. */
export function resultTable({ name, result, result_columns: columns }: Procedure, schema: Schema): Table | undefined {
  const known = schema.tables.get(result)
  if (known || columns.length === 0) return known
  const own = columns.map((column) => ({ ...column, fallback: null, is_nullable: true, is_generated: false }))
  return {
    name,
    is_view: false,
    is_form: false,
    columns: new Map(own.map((column) => [column.name, column])),
    primary_key: [],
    computed: new Set(),
    links: [],
    linksHere: [],
  }
}

/** What a caller sends: one JSON object, or texts by name from an address. */
export type Arguments = { names: string[]; json: string } | { names: string[]; texts: URLSearchParams }

/** Writes the call as a source of rows under the name `alias`. */
export function writeCall({ bind }: Statement, procedure: Procedure, sent: Arguments, alias: string): string {
  const used = procedure.arguments.filter(({ name }) => sent.names.includes(name))
  const call = (valueOf: (argument: { name: string; type: string }) => string) =>
    `public.${quote(procedure.name)}(${used.map((one) => `${quote(one.name)} => ${valueOf(one)}`).join(', ')}) ${alias}`
  if ('texts' in sent) return call(({ name, type }) => `${bind(sent.texts.get(name))}::${type}`)
  if (used.length === 0) return call(() => '')
  const types = used.map(({ name, type }) => `${quote(name)} ${type}`).join(', ')
  return `json_to_record(${bind(sent.json)}::json) a(${types}), lateral ${call(({ name }) => `a.${quote(name)}`)}`
}
