/** In these scripts a name may touch other words, and a blank between its parts is written by some and not by others. */
const joined = /[\p{sc=Han}\p{sc=Hangul}\p{sc=Hiragana}\p{sc=Katakana}\p{sc=Thai}\p{sc=Lao}\p{sc=Khmer}\p{sc=Myanmar}]/u
const letter = /[\p{L}\p{M}]/u

/** Whether somebody is named in a text, and not only a part of a longer word: "Bo Li" is not in "Bo Linden". */
export function isNamed(text: string, name: string): boolean {
  const [words, wanted] = [text.toLowerCase(), name.toLowerCase()]
  if (joined.test(name)) return words.replaceAll(/\s/g, '').includes(wanted.replaceAll(/\s/g, ''))
  for (let at = words.indexOf(wanted); at !== -1; at = words.indexOf(wanted, at + 1)) {
    const [before = '', after = ''] = [words[at - 1], words[at + wanted.length]]
    // In Arabic "and" or "to" stands together with the name.
    const begins = !letter.test(before) || /\p{sc=Arabic}|\p{sc=Hebrew}/u.test(before)
    if (begins && !letter.test(after)) return true
  }
  return false
}
