import { plainLetters } from '~/packages/core/languages/plainLetters'

/** "Åse Lund-Berg" has the address "ase.lund-berg". Empty for a name in other letters. */
export const addressFromName = (name: string): string =>
  plainLetters(name)
    .replace(/[^\sa-z\d-]/g, '')
    .split(/\s+/)
    .filter(Boolean)
    .join('.')
