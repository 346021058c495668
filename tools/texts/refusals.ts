import { isSentence, placeName } from './words'

type Refusal = { namespace: 'refusals'; key: string; forms: { '': string }; counts: false }

/** `raise exception 'There is too little of %', name`, `refuse('…')`, and what triggers are given to say. */
const spoken =
  /(?:raise\s+exception|refuse\w*\s*\(|execute\s+(?:function|procedure)\s+\w+\s*\()\s*((?:'(?:[^']|'')*'(?:\s*,\s*)?)+)/gi
const literal = /'((?:[^']|'')*)'/g

/** What the database says where it refuses something. */
export function refusalsInSchema(source: string): Refusal[] {
  return [...source.matchAll(spoken)].flatMap(([, literals = '']) =>
    [...literals.matchAll(literal)].flatMap(([, text = '']) => {
      let place = 0
      const words = text
        .replaceAll("''", "'")
        .replaceAll(/%%|%s|%/g, (sign) => (sign === '%%' ? '%' : placeName(place++)))
      return isSentence(words) ? [{ namespace: 'refusals', key: words, forms: { '': words }, counts: false }] : []
    }),
  )
}
