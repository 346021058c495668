/** The values of a written sentence, such as `{{name}} gave you a task`; undefined for any other one. */
export function readSentence(sentence: string, words: string): Record<string, string> | undefined {
  const [start = '', ...parts] = sentence.split(/\{\{(\w+)\}\}/)
  if (!words.startsWith(start)) return undefined
  const values: Record<string, string> = {}
  let from = start.length
  for (let at = 0; at < parts.length; at += 2) {
    const [name = '', next = ''] = [parts[at], parts[at + 1]]
    const isLast = at + 2 === parts.length
    const end =
      isLast && words.endsWith(next) ? words.length - next.length : isLast ? -1 : words.indexOf(next, from + 1)
    if (end <= from) return undefined
    values[name] = words.slice(from, end)
    from = end + next.length
  }
  return from === words.length ? values : undefined
}
