/** No mail server takes a longer address. */
const longest = 320

export function isEmail(text: string): boolean {
  const address = text.trim()
  return address.length <= longest && /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(address)
}

/** Whether something else stands where an address may. */
export const isWrongEmail = (text: string): boolean => text.trim() !== '' && !isEmail(text)
