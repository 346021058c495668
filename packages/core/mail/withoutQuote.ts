/** What somebody wrote themselves, without the mail below it that they answer. */
export function withoutQuote(text: string): string {
  const lines = text.trimEnd().split('\n')
  const original = lines.findIndex((line) => /^-{3,}\s?\p{L}/u.test(line) && line.trimEnd().endsWith('---'))
  const above = original < 0 ? lines : lines.slice(0, original)
  const end = above.findLastIndex((line) => line.trim() && !line.startsWith('>')) + 1
  // "On Monday Nadia wrote:", whose address may stand on a line of its own.
  const last = above.slice(end).some((line) => line.startsWith('>')) ? (above[end - 1]?.trim() ?? '') : ''
  const introduction = !last.endsWith(':') ? 0 : last.startsWith('<') ? 2 : 1
  const own = above.slice(0, Math.max(0, end - introduction)).join('\n')
  return own.trim() || text.trim()
}
