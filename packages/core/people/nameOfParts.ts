import { wholeName } from './wholeName'

type Parts = { whole: string; first: string; last: string }

/**
 * The name of somebody in a list, which may have it whole or in parts. Under "Name" stands at times only what the other column leaves
 * out: in Spanish, Italian or Turkish the first name is called so, too.
 */
export function nameOfParts({ whole, first, last }: Parts): string {
  const isInside = (part: string) => !part || ` ${whole} `.includes(` ${part} `)
  if (whole && isInside(first) && isInside(last)) return whole
  return wholeName({ first_name: first || whole, last_name: last || (first && whole) })
}
