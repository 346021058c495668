import { refusal } from '~/packages/db/backendError'
import { omnarFetch } from '~/packages/db/omnarFetch'

/** Asks for templates, or changes them, as the signed-in person. What is refused becomes an error in its own words. */
export async function callTemplatesApi(
  method: string,
  query: Record<string, string> = {},
  body?: object,
): Promise<unknown> {
  const answer = await omnarFetch(`templates-api?${new URLSearchParams(query)}`, { method, body })
  const said = (await answer.json().catch(() => undefined)) as { error?: unknown } | undefined
  if (answer.ok) return said
  if (answer.status < 500 && typeof said?.error === 'string') throw refusal(said.error)
  throw new Error(`templates-api ${method} failed (${answer.status})`)
}
