const characters = {
  lowercase: 'abcdefghijklmnopqrstuvwxyz',
  uppercase: 'ABCDEFGHIJKLMNOPQRSTUVWXYZ',
  digits: '0123456789',
  symbols: '!@#$%^&*()-_=+[]{};:,.?/',
}

export type CharacterClass = keyof typeof characters

export type GeneratorOptions = Record<CharacterClass, boolean> & {
  length: number
  /** Without signs that are easily taken for each other where somebody reads them out. */
  excludeAmbiguous: boolean
}

export const usualOptions: GeneratorOptions = {
  length: 20,
  lowercase: true,
  uppercase: true,
  digits: true,
  symbols: true,
  excludeAmbiguous: false,
}

export const [shortest, longest] = [8, 128]

const ambiguous = /[0O1lI|]/g

/** A number below `count`, each as likely as the others: what does not divide evenly is drawn again. */
function draw(count: number): number {
  const limit = 256 - (256 % count)
  for (;;) {
    const byte = crypto.getRandomValues(new Uint8Array(1))[0] ?? 0
    if (byte < limit) return byte % count
  }
}

const oneOf = (pool: string) => pool.charAt(draw(pool.length))

/** At least one character of each wanted kind, at places that say nothing about it. */
export function generatePassword(options: GeneratorOptions = usualOptions): string {
  const wanted = (Object.keys(characters) as CharacterClass[]).filter((kind) => options[kind])
  const pools = wanted
    .map((kind) => (options.excludeAmbiguous ? characters[kind].replaceAll(ambiguous, '') : characters[kind]))
    .filter(Boolean)
  if (pools.length === 0) pools.push(characters.lowercase)
  const length = Math.min(longest, Math.max(shortest, Math.round(options.length)))
  const all = pools.join('')
  const signs = pools.map(oneOf)
  while (signs.length < length) signs.push(oneOf(all))
  for (let place = signs.length - 1; place > 0; place--) {
    const partner = draw(place + 1)
    const sign = signs[place] ?? ''
    signs[place] = signs[partner] ?? ''
    signs[partner] = sign
  }
  return signs.join('')
}
