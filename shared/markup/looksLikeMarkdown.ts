/** Signs of a block, which begin a line. */
const blocks = [
  /^#{1,6}\s+\S/m,
  /^\s*[-*+]\s+\S/m,
  /^\s*\d+\.\s+\S/m,
  /^>\s/m,
  /```[^]*?```/,
  /^\s*([-*_])(?:\s*\1){2,}\s*$/m,
]

/** Signs within a line: one alone may be chance. */
const inline = [
  /\*\*[^*\n]+\*\*/,
  /__[^_\n]+__/,
  /(?<!\*)\*(?!\*|\s)[^*\n]+(?<!\*|\s)\*(?!\*)/,
  /`[^`\n]+`/,
  /(?<!!)\[[^\]\n]+\]\([^)\s]+\)/,
  /!\[[^\]\n]*\]\([^)\s]+\)/,
]

/** Whether a text was written as Markdown, not just with a sign of it. */
export function looksLikeMarkdown(text: string): boolean {
  if (blocks.some((pattern) => pattern.test(text))) return true
  const found = inline.filter((pattern) => pattern.test(text)).length
  return found >= 2 || (found === 1 && text.includes('\n'))
}
