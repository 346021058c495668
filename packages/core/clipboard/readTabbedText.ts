/** Tab-separated text, as all spreadsheets write and read it. */
export function readTabbedText(pasted: string): string[][] {
  const rows: string[][] = [[]]
  const piece = /"((?:[^"]|"")*)"(?=\t|\r?\n|$)|([^\t\r\n]*)/y
  let at = 0
  const body = pasted.replace(/\r?\n$/, '')
  while (at <= body.length) {
    piece.lastIndex = at
    const [whole = '', inQuotes, plain = ''] = piece.exec(body) ?? []
    rows.at(-1)?.push(inQuotes === undefined ? plain : inQuotes.replaceAll('""', '"'))
    at += whole.length
    if (at >= body.length) break
    if (body[at] === '\t') at += 1
    else {
      at += body[at] === '\r' ? 2 : 1
      rows.push([])
    }
  }
  return rows
}
