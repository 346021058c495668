/** Two or three capitalised words in a row are most often somebody's name: "Ingrid Solberg". */
const name = /(?<!\p{L})\p{Lu}[\p{Ll}'’-]+(?: \p{Lu}[\p{Ll}'’-]+){1,2}/gu

/** What may be names in a text, also the first two words of three. */
export function possibleNames(text: string): string[] {
  const found = text.match(name) ?? []
  const shorter = found.flatMap((one) => {
    const words = one.split(' ')
    return words.length > 2 ? [words.slice(0, 2).join(' '), words.slice(1).join(' ')] : []
  })
  return [...new Set([...found, ...shorter])]
}
