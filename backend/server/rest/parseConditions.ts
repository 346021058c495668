import { readPath } from './parseSelect'
import type { Condition, Group, Path, Test } from './query'
import type { Reader } from './reader'

const operator =
  /(?:eq|neq|gte|gt|lte|lt|like|ilike|match|imatch|in|isdistinct|is|fts|plfts|phfts|wfts|cs|cd|ov|sl|sr|nxr|nxl|adj)(?=[.(])/y
const quantified = new Set(['eq', 'gt', 'gte', 'lt', 'lte', 'like', 'ilike', 'match', 'imatch'])

/** What stands after the column: `not.eq.value`. Inside brackets a value ends at a comma or a bracket. */
export function readTest(reader: Reader, path: Path, isInBrackets: boolean): Test {
  const isNegated = reader.skip('not.')
  const name = reader.match(operator) ?? reader.fail('an operator')
  const option = name === 'in' ? undefined : readOption(reader, name)
  reader.expect('.')
  const value = name === 'in' ? reader.list(() => listed(reader)) : isInBrackets ? inBrackets(reader) : rest(reader)
  return { kind: 'test', path, isNegated, operator: name, option, value }
}

function readOption(reader: Reader, name: string): string | undefined {
  if (!reader.skip('(')) return undefined
  const choice = quantified.has(name) ? /any|all/y : name.endsWith('fts') ? /[\p{L}\p{N}_]+/uy : /(?!)/y
  const option = reader.match(choice) ?? reader.fail('"."')
  reader.expect(')')
  return option
}

const rest = (reader: Reader) => reader.match(/.*/sy) ?? ''

/** A quoted text counts as such only when nothing follows it. */
const listed = (reader: Reader) => (reader.sees('"') ? quotedAlone(reader) : undefined) ?? reader.match(/[^,)]*/y) ?? ''

function quotedAlone(reader: Reader): string | undefined {
  const start = reader.place
  const text = reader.quoted()
  if (text !== undefined && (reader.isAtEnd || reader.sees(',') || reader.sees(')'))) return text
  reader.place = start
  return undefined
}

function inBrackets(reader: Reader): string {
  return quotedAlone(reader) ?? reader.match(/\{[^{}]*\}/y) ?? reader.match(/[^,)]*/y) ?? ''
}

/** `(a.eq.1,not.and(b.gt.2,c.is.null))` */
export function readGroup(reader: Reader, kind: Group['kind'], isNegated: boolean): Group {
  return { kind, isNegated, conditions: reader.list(() => readCondition(reader)) }
}

function readCondition(reader: Reader): Condition {
  const word = reader.match(/(?:not\.)?(?:and|or)(?=\()/y)
  if (word) return readGroup(reader, word.endsWith('and') ? 'and' : 'or', word.startsWith('not'))
  const path = readPath(reader)
  reader.expect('.')
  return readTest(reader, path, true)
}
