import { refusal } from '~/packages/db/backendError'
import { text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'

const wide: Record<string, string | undefined> = { 'ff fe': 'utf-16le', 'fe ff': 'utf-16be' }

export const otherLetters = text(
  'common:otherLetters',
  'The letters of this file can’t be read. Save it as UTF-8 in the program that it comes from',
)

/** Of these no letter is made in the western languages that older programs write without Unicode. */
const unused = new Set([0x81, 0x8d, 0x8f, 0x90, 0x9d])

/**
 * Whether older programs have written Japanese, Chinese or Korean: with bytes that western texts don't have, or always with two
 * for a letter.
 */
function isOtherWriting(bytes: Uint8Array): boolean {
  const high = new Set<number>()
  let run = 0
  let isInPairs = true
  for (const byte of bytes) {
    if (unused.has(byte)) return true
    if (byte >= 0x80) {
      high.add(byte)
      run++
    } else {
      isInPairs &&= run % 2 === 0
      run = 0
    }
  }
  return isInPairs && run % 2 === 0 && high.size >= 8
}

/** The text of a file. Older programs don't write Unicode, others write "Unicode text" of two bytes a letter. */
export function decodeText(file: ArrayBuffer | Uint8Array): string {
  const bytes = file instanceof Uint8Array ? file : new Uint8Array(file)
  const mark = Array.from(bytes.subarray(0, 2), (byte) => byte.toString(16)).join(' ')
  const encoding = wide[mark]
  if (encoding) return new TextDecoder(encoding).decode(bytes)
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    if (isOtherWriting(bytes)) throw refusal(translations.t(otherLetters.key, otherLetters.english))
    return new TextDecoder('windows-1252').decode(bytes)
  }
}
