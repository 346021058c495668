import type { Text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import { columnWords, isCalled } from './columnWords'
import { plainWords } from './namedIn'

/** A column of a table that comes in, with some of its values and the field that it fills. */
export type ImportedColumn<Field extends string> = {
  /** In the table, from 0 on. */
  place: number
  name: string
  samples: string[]
  field: Field | 'skip'
}

const sampled = 200

/** Fields that hold the same under another name. */
const sameAs: Record<string, string | undefined> = {
  legal_name: 'name',
  firstName: 'first_name',
  lastName: 'last_name',
  address: 'street',
  customer_name: 'name',
  customer_email: 'email',
}

const wordsOf = new Map<string, string>(Object.entries(columnWords))
const isMeant = (field: string, name: string) => isCalled(wordsOf.get(sameAs[field] ?? field), name)

/** A column that nobody guessed fills the field that is called like it in the language of whoever reads, else in another one. */
function fillByName<Field extends string>(
  fields: (Field | 'skip')[],
  names: string[],
  fieldNames: Partial<Record<Field, Text>>,
): void {
  const known = Object.entries(fieldNames) as [Field, Text][]
  for (const [place, name] of names.entries()) {
    if (!plainWords(name) || (fields[place] ?? 'skip') !== 'skip') continue
    const open = known.filter(([field]) => !fields.includes(field))
    const found =
      open.find(([, { key, english }]) => plainWords(translations.t(key, english)) === plainWords(name)) ??
      open.find(([field]) => isMeant(field, name))
    if (found) fields[place] = found[0]
  }
}

/** The columns that hold anything. `guess` tells for their names which fields they seem to fill. */
export function readColumns<Field extends string>(
  names: string[],
  lines: string[][],
  guess: (names: string[]) => (Field | 'skip')[],
  fieldNames: Partial<Record<Field, Text>> = {},
): ImportedColumn<Field>[] {
  const first = lines.slice(0, sampled)
  const fields = [...guess(names)]
  fillByName(fields, names, fieldNames)
  const columns = names.map((name, place): ImportedColumn<Field> => {
    const values = first.flatMap((line) => line[place]?.trim().slice(0, 60) || [])
    return { place, name, samples: [...new Set(values)].slice(0, 3), field: fields[place] ?? 'skip' }
  })
  return columns.filter(({ name, samples }) => name !== '' || samples.length > 0)
}

/** Fields that several columns fill: nobody could say which one holds. */
export function fieldsTwice<Field extends string>(columns: ImportedColumn<Field>[]): Set<Field | 'skip'> {
  const fields = columns.map(({ field }) => field)
  return new Set(fields.filter((field, place) => field !== 'skip' && fields.indexOf(field) !== place))
}

/** Looks a field up in a line. Each counts once, as `fieldsTwice` are refused before. */
export function cellsOf<Field extends string>(columns: ImportedColumn<Field>[]) {
  const places = new Map(columns.map(({ field, place }) => [field, place]))
  return (cells: string[], field: Field) => cells[places.get(field) ?? -1]?.trim() ?? ''
}
