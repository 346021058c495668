const letters = 'ABCDEFGHJKLMNPQRSTUVWXYZabcdefghjkmnpqrstuvwxyz23456789'
const symbols = '!@#$%^&*'
const digits = '0123456789'

/** Twelve signs that can be read out on the telephone. Without the browser's secure source it throws: others can be guessed. */
export function generateInitialPassword(): string {
  const sets = [...Array<string>(10).fill(letters), symbols, digits]
  const values = crypto.getRandomValues(new Uint32Array(sets.length))
  return sets.map((set, index) => set[(values[index] ?? 0) % set.length]).join('')
}
