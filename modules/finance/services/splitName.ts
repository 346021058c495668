/** "Acme" is a first name; of several words the first one is. */
export function splitName(name: string): { first_name: string; last_name: string | null } {
  const [first = '', ...others] = name.trim().split(/\s+/)
  return { first_name: first, last_name: others.join(' ') || null }
}
