import type { Interest } from './adNetwork'

/** So many are offered in place of a word that a network does not know. */
const mostOffered = 5

const plain = (name: string) => name.toLowerCase().trim()
/** "Pottery" for "Home & Garden/Pottery (craft)" */
const core = (name: string) =>
  plain(
    name
      .split('/')
      .at(-1)
      ?.replace(/\([^()]*\)/, '') ?? '',
  )

/** For each word the names that hold it, or that it holds, where a network tells all of its interests at once. */
export const nearest = (words: string[], all: Interest[]): Interest[][] =>
  words.map((word) => {
    const wanted = core(word)
    const near = all.filter(({ name }) => core(name).includes(wanted) || wanted.includes(core(name)))
    const same = near.filter(({ name }) => plain(name) === plain(word))
    return [...new Set([...same, ...near])].slice(0, mostOffered)
  })

/** The one that a word means. Where several could be meant, somebody has to choose. */
export function interestOf(word: string, near: Interest[]): Interest | undefined {
  const exact = near.find(({ name }) => plain(name) === plain(word))
  const alike = near.filter(({ name }) => core(name) === core(word))
  return exact ?? (alike.length === 1 ? alike[0] : undefined)
}
