const zero = String.raw`\u0000`

/**
 * JSON without the character 0, which the database stores in no text: files of others bring it, and say nothing by it. In JSON it is
 * `\u0000`; after a second backslash these signs are words.
 */
export function withoutZeros(json: string): string {
  const kept: string[] = []
  let from = 0
  for (let at = json.indexOf(zero); at !== -1; at = json.indexOf(zero, at + zero.length)) {
    let first = at
    while (json[first - 1] === '\\') first--
    if ((at - first) % 2 === 1) continue
    kept.push(json.slice(from, at))
    from = at + zero.length
  }
  return from === 0 ? json : kept.join('') + json.slice(from)
}
