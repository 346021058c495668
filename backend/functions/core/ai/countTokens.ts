export type CountedTokens = { input: number; output: number }

/** Providers count in the words of one style or the other; what somebody wrote has its quotes escaped, and never looks like this. */
const count = /"(prompt_tokens|input_tokens|completion_tokens|output_tokens)":\s?(\d{1,12})/g
/** So much of what came before is looked at again: a number may be cut between two pieces. */
const overlap = 60

/** Reads along an answer for what the provider has counted. Streams tell it as they go, and the last word holds. */
export function tokenCounter() {
  const decoder = new TextDecoder()
  const counted: CountedTokens = { input: 0, output: 0 }
  let before = ''
  return {
    counted,
    read(piece: Uint8Array): void {
      const text = before + decoder.decode(piece, { stream: true })
      for (const [, name = '', number] of text.matchAll(count)) {
        counted[/^(prompt|input)/.test(name) ? 'input' : 'output'] = Number(number)
      }
      before = text.slice(-overlap)
    },
  }
}

/** What a million tokens cost in dollars, for what was asked and for what was answered: `text-large=3/15,text-small=0.2/0.8`. */
export function costOfTokens(model: string, { input, output }: CountedTokens, prices = process.env.AI_PRICES ?? '') {
  const price = prices
    .split(',')
    .map((one) => one.trim())
    .find((one) => one.startsWith(`${model}=`))
  const [asked, answered] = (price?.slice(model.length + 1) ?? '').split('/').map(Number)
  // What has no tokens, such as a picture, has a price that nobody knows here.
  if (!price || !Number.isFinite(asked) || input + output === 0) return null
  return (input * asked! + output * (answered ?? asked!)) / 1_000_000
}
