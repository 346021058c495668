import * as v from 'valibot'

/** A field as a schema knows it, as far as tools use that. */
type Known = v.GenericSchema & {
  wrapped?: Known
  options?: readonly string[]
  pipe?: readonly Part[]
}
type Part = { type: string; pipe?: readonly Part[] }

/** What assistants know forms of texts and numbers by. */
const forms: Record<string, object> = {
  uuid: { format: 'uuid' },
  iso_date: { format: 'date' },
  integer: { type: 'integer' },
}

/** All that is asked of a field, which may stand in several steps. */
const partsOf = ({ pipe = [] }: Pick<Part, 'pipe'>): Part[] => pipe.flatMap((part) => [part, ...partsOf(part)])

function describeField(schema: Known): object {
  const { type, wrapped, options } = schema
  if (wrapped) return describeField(wrapped)
  const known = Object.assign({}, ...partsOf(schema).map((part) => forms[part.type]))
  const description = v.getDescription(schema)
  return { type: options ? 'string' : type, ...(options && { enum: options }), description, ...known }
}

/** The fields of a tool as JSON Schema, in which assistants read what they can ask for. */
export function describeFields({ entries }: v.StrictObjectSchema<v.ObjectEntries, undefined>) {
  const fields = Object.entries(entries)
  return {
    type: 'object',
    properties: Object.fromEntries(fields.map(([name, field]) => [name, describeField(field)])),
    required: fields.flatMap(([name, field]) => (field.type === 'optional' ? [] : name)),
    additionalProperties: false,
  }
}
