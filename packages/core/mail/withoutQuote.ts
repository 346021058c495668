/** "From: Nadia <nadia@halden.example>", in the languages of our users. */
const writer =
  /^\*?(?:from|fra|från|von|van|de|da|od|lähettäjä|от|από|kimden|dari|daripada|từ|จาก|प्रेषक|থেকে|差出人|发件人|寄件者|보낸 ?사람|מאת|من)\s?[:：]\*?.{0,200}@/iu
const heading = /^\*?\p{L}[\p{L}\p{M} -]{0,20}[:：]/u

/** Whether a line is the first of those in which Outlook repeats the head of the mail that it quotes, with nothing before each line. */
const isHead = (line: string, place: number, lines: string[]) =>
  writer.test(line) && lines.slice(place + 1, place + 3).filter((next) => heading.test(next)).length === 2

/** What somebody wrote themselves, without the mail below it that they answer. */
export function withoutQuote(text: string): string {
  const lines = text.trimEnd().split('\n')
  const original = lines.findIndex(
    (line, place) =>
      (/^-{3,}\s?\p{L}/u.test(line) && line.trimEnd().endsWith('---')) ||
      isHead(line, place, lines) ||
      (/^_{10,}\s*$/.test(line) && isHead(lines[place + 1] ?? '', place + 1, lines)),
  )
  const above = original < 0 ? lines : lines.slice(0, original)
  const end = above.findLastIndex((line) => line.trim() && !line.startsWith('>')) + 1
  // "On Monday Nadia wrote:", whose address may stand on a line of its own.
  const last = above.slice(end).some((line) => line.startsWith('>')) ? (above[end - 1]?.trim() ?? '') : ''
  const introduction = !last.endsWith(':') ? 0 : last.startsWith('<') ? 2 : 1
  const own = above.slice(0, Math.max(0, end - introduction)).join('\n')
  return own.trim() || text.trim()
}
