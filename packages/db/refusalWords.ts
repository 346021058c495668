/** Puts the words of a refusal into the language of the reader. Set by whoever knows languages. */
export const refusalWords: { translate?: (english: string) => Promise<string> } = {}

/** An answer of the backend, whose refusals people are told in their own language. */
export async function inReadersWords(request: Promise<Response>): Promise<Response> {
  const response = await request
  const { status, headers } = response
  if (!refusalWords.translate || status < 400) return response
  const said: unknown = await response
    .clone()
    .json()
    .catch(() => undefined)
  const name = ['message', 'error'].find((field) => typeof Object(said)[field] === 'string')
  if (!name) return response
  const words: string = Object(said)[name]
  // Whatever keeps the texts away must not keep the refusal.
  const told = await refusalWords.translate(words).catch(() => words)
  return told === words
    ? response
    : new Response(JSON.stringify({ ...Object(said), [name]: told }), { status, headers })
}
