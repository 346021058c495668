/** A text as it is stored or open. */
type Sized = { [field: string]: unknown }

const usualSize = 16

/** Letters become no smaller than this share of their size where longer words have to fit. */
export const leastShare = 0.6

const sizeOf = ({ fontSize }: Sized) => (typeof fontSize === 'number' ? fontSize : usualSize)

/** The size of a text before its letters became smaller for longer words. Once somebody has chosen another one, that counts. */
export function fullSizeOf(text: Sized): number {
  const { from, to } = (text.fittedSize ?? {}) as { from?: unknown; to?: unknown }
  return typeof from === 'number' && to === sizeOf(text) ? from : sizeOf(text)
}

/** Whether letters have another size only because other words have to fit. */
export function isFittedSize(before: Sized, after: Sized): boolean {
  const [full, size] = [fullSizeOf(before), sizeOf(after)]
  return Math.abs(fullSizeOf(after) - full) < 0.1 && size > full * leastShare - 0.1 && size < full + 0.1
}
