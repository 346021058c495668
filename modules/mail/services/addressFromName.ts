const spelledOut: Record<string, string> = { æ: 'ae', ø: 'o', ß: 'ss', ł: 'l', đ: 'd', ð: 'd', þ: 'th', œ: 'oe' }

/** "Åse Lund-Berg" has the address "ase.lund-berg". Empty for a name in other letters. */
export const addressFromName = (name: string): string =>
  name
    .toLowerCase()
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .replace(/[^\sa-z\d-]/g, (sign) => spelledOut[sign] ?? '')
    .split(/\s+/)
    .filter(Boolean)
    .join('.')
