import type { Component } from 'grapesjs'
import { partKind } from '~/shared/builder/parts/partNames'

/** The film that a part is or belongs to, with the box or link around it. */
export const filmAround = (part: Component): Component | undefined =>
  [part, ...part.parents()].findLast((one) => one.getClasses().some((name: string) => name.endsWith('-film'))) ??
  (partKind(part) === 'film' ? part : undefined)

/** Where it comes from; a mail has a link in its place. */
export function filmAddress(film: Component): string {
  const [source] = [film, ...film.find('iframe, video, a')].flatMap((one) => {
    const { src, href } = one.getAttributes()
    return src || href || []
  })
  return String(source ?? '')
}

/** A new link or film leads nowhere yet: its address is what comes next. */
export function lacksAddress(part: Component): boolean {
  if (partKind(part) === 'film') return !filmAddress(part)
  return part.get('tagName') === 'a' && part.getAttributes().href === ''
}
