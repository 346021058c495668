const length = String.raw`\u0000`.length

const isFirstHalf = (sign: string) => /^\\ud[89ab]/i.test(sign)
const isSecondHalf = (sign: string) => /^\\ud[c-f]/i.test(sign)

/**
 * JSON without what the database stores in no text: the character 0, which files of others bring, and half an emoji, which is left
 * where a text is cut to a length. In JSON they are `\u0000` and `\ud83d`; after a second backslash these signs are words.
 */
export function withoutZeros(json: string): string {
  const kept: string[] = []
  let from = 0
  for (let at = json.indexOf('\\u'); at !== -1; at = json.indexOf('\\u', at + 2)) {
    const sign = json.slice(at, at + length)
    if (sign !== '\\u0000' && !isFirstHalf(sign) && !isSecondHalf(sign)) continue
    let first = at
    while (json[first - 1] === '\\') first--
    if ((at - first) % 2 === 1) continue
    if (isFirstHalf(sign) && isSecondHalf(json.slice(at + length, at + 2 * length))) {
      at += length
      continue
    }
    kept.push(json.slice(from, at))
    from = at + length
  }
  return from === 0 ? json : kept.join('') + json.slice(from)
}
