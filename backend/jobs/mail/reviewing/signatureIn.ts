const lastLines = 12
const number = /(?<![\d+])\+?\d[\d ()./-]{6,18}\d(?!\d)/
const named = /^(?:tel|telephone|phone|mob|mobile|cell|direct|t|m|p|tlf|telefon|mobil)\.?:? ?(?=[+(\d])/i

export const digitsOf = (phone: string | null | undefined): string =>
  (phone ?? '').replace(/\D/g, '').replace(/^00/, '')

/** The telephone number in the last lines of a mail, where people write who they are. */
export function phoneIn(text: string): string | undefined {
  const lines = text.trimEnd().split('\n').slice(-lastLines)
  const found = lines.flatMap((line) => {
    const said = line.trim().slice(0, 200)
    const isMeant = named.test(said) || said.startsWith('+')
    const phone = isMeant ? number.exec(said)?.[0].trim() : undefined
    const length = digitsOf(phone).length
    return phone && length >= 8 && length <= 15 ? [phone] : []
  })
  return found[0]
}
