type Fields = { [name: string]: unknown }

export const isNear = (one: unknown, other: unknown, way = 0.01): boolean =>
  typeof one === 'number' && typeof other === 'number' && Math.abs(one - other) <= way

/** Addresses of stored files end, and each opening gives them others. */
export const isAddressOfFile = (name: string, fields: Fields): boolean =>
  (/^(imageSrc|src)$/.test(name) && !!(fields.imageStorageKey ?? fields.storageKey)) ||
  (name === 'videoSrc' && !!fields.videoStorageKey)

const withoutEnding = (value: unknown) =>
  typeof value === 'string' && /^https?:/.test(value) ? value.split('?')[0] : (value ?? undefined)

/** Whether two stored values say the same: what is missing says as little as what is empty. */
export function saysSame(one: unknown, other: unknown): boolean {
  if (one === other) return true
  const [first, second] = [withoutEnding(one), withoutEnding(other)]
  if (first === second || isNear(first, second)) return true
  if (typeof first !== 'object' && typeof second !== 'object') return false
  const isEither = (value: unknown) => value === undefined || typeof value === 'object'
  if (!isEither(first) || !isEither(second)) return false
  const [fields, others] = [first ?? {}, second ?? {}] as [Fields, Fields]
  return [...new Set([...Object.keys(fields), ...Object.keys(others)])].every(
    (name) => (isAddressOfFile(name, fields) && isAddressOfFile(name, others)) || saysSame(fields[name], others[name]),
  )
}
