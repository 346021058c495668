import { jsonIn } from './jsonIn'
import { withoutFence } from './withoutFence'

/** An AI answered, but not in the form that was asked for. */
export class UnreadableReply extends Error {}

/** The JSON object that a reply holds, whatever stands around it. */
export function replyObject(reply: string): Record<string, unknown> {
  const text = withoutFence(reply)
  let value: unknown
  try {
    value = JSON.parse(jsonIn(text, ['{', '}']) || text)
  } catch {
    throw new UnreadableReply('Response was not valid JSON')
  }
  if (!value || typeof value !== 'object' || Array.isArray(value))
    throw new UnreadableReply('Response was not a JSON object')
  return value as Record<string, unknown>
}

/** The first of some fields that holds words. */
export function firstText(from: Record<string, unknown>, ...names: string[]): string {
  const values = names.map((name) => from[name]).map((value) => (typeof value === 'string' ? value.trim() : ''))
  return values.find(Boolean) ?? ''
}
