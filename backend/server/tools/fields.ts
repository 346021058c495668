import * as v from 'valibot'

/** The fields that tools have in common, with what they say to the assistant. */

const described = <T extends v.GenericSchema>(schema: T, words: string) =>
  v.optional(v.pipe(schema, v.description(words)))

export const words = (meaning: string) => described(v.pipe(v.string(), v.maxLength(200)), meaning)

export const flag = (meaning: string) => described(v.boolean(), meaning)

export const idOf = (kind: string) => described(v.pipe(v.string(), v.uuid()), `The id of a ${kind}`)

export const oneOf = <const T extends string[]>(options: T, meaning: string) => described(v.picklist(options), meaning)

export const day = (meaning: string) => described(v.pipe(v.string(), v.isoDate()), `${meaning}, as 2026-05-31`)

export const page = described(
  v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(1000)),
  'Which page; an answer names the next one in "next_page"',
)
