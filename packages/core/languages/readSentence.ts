/** The values of a written sentence, such as `{{name}} gave you a task`; undefined for any other one. */
export function readSentence(sentence: string, words: string): Record<string, string> | undefined {
  const parts = sentence.split(/\{\{(\w+)\}\}/)
  const pattern = parts.map((part, index) =>
    index % 2 === 1 ? `(?<${part}>.+?)` : part.replaceAll(/[.*+?^${}()|[\]\\]/g, String.raw`\$&`),
  )
  const found = new RegExp(`^${pattern.join('')}$`, 's').exec(words)
  return found ? { ...found.groups } : undefined
}
