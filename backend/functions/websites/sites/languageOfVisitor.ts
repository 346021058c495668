import { letterLanguageFor } from '~/packages/core/languages/languageFor'

/** Whoever buys or writes reads each step in their own language where they don't read that of the site. */
export function languageOfVisitor(own: string, wishes: string | null): string {
  const read: string[] = wishes?.toLowerCase().match(/[a-z]{2,3}(?=[-,;]|$)/g) ?? []
  return read.length === 0 || read.includes(own.slice(0, 2)) ? own : letterLanguageFor(wishes)
}
