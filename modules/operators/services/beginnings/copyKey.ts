import { slugOfName } from '~/modules/brand/services/portals/portalAddresses'

/** The key of a copy: "glimmora_copy", then "glimmora_copy_2" and so on. */
export function keyOfCopy(key: string, taken: readonly string[]): string {
  const first = `${key}_copy`
  if (!taken.includes(first)) return first
  let number = 2
  while (taken.includes(`${first}_${number}`)) number++
  return `${first}_${number}`
}

/** A key made of a name, for what is new. */
export function keyOfNew(name: string, taken: readonly string[]): string {
  const key = slugOfName(name).replaceAll('-', '_') || 'preset'
  let number = 1
  while (taken.includes(number === 1 ? key : `${key}_${number}`)) number++
  return number === 1 ? key : `${key}_${number}`
}
