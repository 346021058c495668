import { languageOfTag } from '~/packages/core/languages/formats'
import { refusal } from '~/packages/db/backendError'
import { text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import { westernLetters } from './westernLetters'

const wide: Record<string, string | undefined> = { 'ff fe': 'utf-16le', 'fe ff': 'utf-16be' }
/** Four bytes a letter, which no browser reads by itself: whether the smallest comes first. */
const widest: Record<string, boolean | undefined> = { 'ff fe 0 0': true, '0 0 fe ff': false }

export const otherLetters = text(
  'common:otherLetters',
  'The text of this file can’t be read. Save it as UTF-8 in the program it comes from, then try again',
)

/** What spreadsheets and banks write without Unicode where these languages are read. All others write western letters. */
const olderLetters: Record<string, string | undefined> = {
  ar: 'windows-1256',
  el: 'windows-1253',
  he: 'windows-1255',
  pl: 'windows-1250',
  ru: 'windows-1251',
  sk: 'windows-1250',
  sl: 'windows-1250',
  sr: 'windows-1250',
  th: 'windows-874',
  tr: 'windows-1254',
  vi: 'windows-1258',
}

/** Of these no letter is made in the western languages that older programs write without Unicode. */
const unused = new Set([0x81, 0x8d, 0x8f, 0x90, 0x9d])

/**
 * Whether older programs have written Japanese, Chinese or Korean: with bytes that western texts don't have, or always with two
 * for a letter, of which the second one may be a plain letter.
 */
function isOtherWriting(bytes: Uint8Array): boolean {
  const high = new Set<number>()
  let [pairs, wholePairs, isInPairs, isSecond] = [0, 0, true, false]
  for (const byte of bytes) {
    if (unused.has(byte)) return true
    const isHigh = byte >= 0x80
    if (isHigh) high.add(byte)
    if (isSecond) {
      // In western texts a blank or a full stop follows sooner or later.
      isInPairs &&= isHigh || (byte >= 0x40 && byte < 0x7f)
      if (isHigh) wholePairs++
    } else if (isHigh) pairs++
    isSecond = isHigh && !isSecond
  }
  return isInPairs && high.size >= 8 && wholePairs * 3 > pairs
}

/** Whether letters beyond the plain ones mostly follow on each other, as in lists of Japanese banks. Western ones stand among plain letters. */
function standTogether(bytes: Uint8Array, least = 10): boolean {
  let [all, together] = [0, 0]
  for (let at = 0; at < bytes.length; at++) {
    if (bytes[at]! < 0x80) continue
    all++
    if ((bytes[at - 1] ?? 0) >= 0x80 || (bytes[at + 1] ?? 0) >= 0x80) together++
  }
  return all >= least && together > all * 0.7
}

/** Japanese mails and lists write only plain letters, and say between them what these stand for. */
function hasSwitches(bytes: Uint8Array): boolean {
  for (let at = bytes.indexOf(0x1b); at !== -1; at = bytes.indexOf(0x1b, at + 1))
    if (bytes[at + 1] === 0x24) return bytes.every((byte) => byte < 0x80)
  return false
}

/**
 * What Japanese programs and banks write without Unicode. Its usual letters begin with bytes that no Chinese, Korean or other
 * Japanese writing has, and those hardly ever make whole letters of it. Some banks write none but narrow ones.
 */
function readJapanese(bytes: Uint8Array, isCut: boolean, isNarrow: boolean): string | undefined {
  if (!isNarrow && !bytes.some((byte) => byte > 0x80 && byte < 0xa0)) return undefined
  try {
    return new TextDecoder('shift_jis', { fatal: true }).decode(bytes, { stream: isCut })
  } catch {
    return undefined
  }
}

/** Unicode of which a few signs were damaged on the way; nothing for what was never Unicode. */
function readDamaged(bytes: Uint8Array): string | undefined {
  const found = new TextDecoder().decode(bytes)
  let [whole, damaged] = [0, 0]
  for (let at = 0; at < found.length; at++) {
    const code = found.charCodeAt(at)
    if (code === 0xfffd) damaged++
    else if (code >= 0x80) whole++
  }
  return whole > damaged ? found : undefined
}

function readWidest(bytes: Uint8Array, isSmallFirst: boolean): string {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  const letters: string[] = []
  for (let at = 4; at + 4 <= bytes.length; at += 4) letters.push(String.fromCodePoint(view.getUint32(at, isSmallFirst)))
  return letters.join('')
}

/** The text of a file, or of its beginning, which may end within a letter. Older programs don't write Unicode, others write "Unicode text" of two bytes a letter. `tag` is the language of the reader, which a worker has to be told. */
export function decodeText(file: ArrayBuffer | Uint8Array, isCut = false, tag = translations.language): string {
  const bytes = file instanceof Uint8Array ? file : new Uint8Array(file)
  const mark = Array.from(bytes.subarray(0, 4), (byte) => byte.toString(16)).join(' ')
  const [isSmallFirst, encoding] = [widest[mark], wide[mark.split(' ', 2).join(' ')]]
  const read = (name: string) => new TextDecoder(name, { fatal: true }).decode(bytes, { stream: isCut })
  try {
    if (isSmallFirst !== undefined) return readWidest(bytes, isSmallFirst)
    if (encoding) return new TextDecoder(encoding).decode(bytes)
    return read(hasSwitches(bytes) ? 'iso-2022-jp' : 'utf-8')
  } catch {
    if (isSmallFirst !== undefined) throw refusal(translations.t(otherLetters.key, otherLetters.english))
    const damaged = readDamaged(bytes)
    if (damaged !== undefined) return damaged
    const language = languageOfTag(tag)
    const own = olderLetters[language]
    if (own) return new TextDecoder(own).decode(bytes)
    const isOther = isOtherWriting(bytes)
    const isJapan = language === 'ja'
    const isNarrow = isJapan && !isOther && standTogether(bytes, 2)
    const japanese = isJapan || isOther || standTogether(bytes) ? readJapanese(bytes, isCut, isNarrow) : undefined
    if (japanese !== undefined) return japanese
    if (isOther) throw refusal(translations.t(otherLetters.key, otherLetters.english))
    return westernLetters(new TextDecoder('windows-1252').decode(bytes))
  }
}
