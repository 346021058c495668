const wanted = 1200

/** A text in pieces of about a page's half, each of whole paragraphs where these are short enough. */
export function cutPassages(text: string): string[] {
  const passages: string[] = []
  let now = ''
  const close = () => {
    if (now.trim()) passages.push(now.trim())
    now = ''
  }
  // What the database cannot store says nothing to people either.
  const lines = text.replaceAll('\0', '').split(/\n+/)
  // A line without an end is parted between words.
  for (const line of lines.flatMap((one) =>
    one.length > wanted ? (one.match(/.{1,1200}(?:\s|$)|.{1,1200}/g) ?? []) : one,
  )) {
    if (now.length + line.length > wanted) close()
    now += `${line}\n`
  }
  close()
  return passages
}
