/** In scripts that write without spaces a line ends after each sign, but before no stop and after no opening bracket. */
const spaceless = String.raw`[（「『【〈《]*[\u3000-\u9fff\uf900-\ufaff\uff00-\uffef][、。，．！？：；）」』】〉》ーぁぃぅぇぉっゃゅょァィゥェォッャュョ]*`
/** Between words. Sums and names hold blanks that keep them together. */
const pieces = new RegExp(
  String.raw`[^\S\u00a0\u202f]+|${spaceless}|(?:[^\s\u3000-\u9fff\uf900-\ufaff\uff00-\uffef]|[\u00a0\u202f])+`,
  'g',
)
/** These have no blanks between words either, but may not be parted within them. */
const isUnspaced = /[\p{Script=Thai}\p{Script=Lao}\p{Script=Khmer}\p{Script=Myanmar}]/u
const segmenters: { [granularity in 'word' | 'grapheme']?: Intl.Segmenter } = {}
function segmentsOf(text: string, granularity: 'word' | 'grapheme'): string[] {
  segmenters[granularity] ??= new Intl.Segmenter('th', { granularity })
  return Array.from(segmenters[granularity].segment(text), ({ segment }) => segment)
}

/** The letters of a text, each with the signs that stand on it. */
export const lettersOf = (text: string): string[] => segmentsOf(text, 'grapheme')

/** Words, also of those who write them without spaces, and all that stands between them, one by one. */
export const wordPieces = (text: string): string[] => segmentsOf(text, 'word')

/** Words, signs and the blanks between them: a line may end after each. */
export const linePieces = (text: string): string[] =>
  (text.match(pieces) ?? []).flatMap((piece) => (isUnspaced.test(piece) ? segmentsOf(piece, 'word') : piece))
