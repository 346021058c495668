import { isObject } from '~/packages/db/isObject'
const count = (text: string, sign: string) => text.split(sign).length - 1

/** What models get wrong most often: commas too many, quotes of print, and an end that was cut off. */
function mended(text: string): string {
  const plain = text
    .replaceAll(/,(\s*[}\]])/g, '$1')
    .replaceAll(/,(\s*,)+/g, ',')
    .replaceAll(/[“”„‟]/g, '"')
    .replaceAll(/[‘’‚‛]/g, "'")
  const missing = (open: string, close: string) => close.repeat(Math.max(0, count(plain, open) - count(plain, close)))
  return plain + missing('{', '}') + missing('[', ']')
}

/** The JSON object that an answer holds, whatever stands around it. */
export function parseAssistantReply(reply: string): Record<string, unknown> {
  const fenced = /```(?:json)?([^]*?)```/i.exec(reply)
  const text = fenced?.[1] ?? reply
  const [from, to] = [text.indexOf('{'), text.lastIndexOf('}')]
  if (from === -1) throw new Error('AI response did not contain a JSON object')
  const candidate = text.slice(from, to > from ? to + 1 : undefined)
  try {
    const found: unknown = JSON.parse(candidate)
    if (isObject(found)) return found
  } catch {
    // It may still be mended.
  }
  let found: unknown
  try {
    found = JSON.parse(mended(candidate))
  } catch (error) {
    throw new Error(`AI response was not valid JSON: ${error instanceof Error ? error.message : String(error)}`, {
      cause: error,
    })
  }
  if (!isObject(found)) throw new Error('AI response did not parse to an object')
  return found
}
