import type { Website } from '~/modules/websites/content/website'
import { text } from '~/packages/core/text'
import { cleanBuiltMarkup } from '~/shared/builder/cleanBuilt'
import { slugFor } from '~/shared/builder/pages/builtPages'
import type { MergedPage } from './dataMerge'

export const pagesAdded = text('sites:data.added', 'Pages added from a table')

/** A site with further pages, each at an address of its own. */
export function withPages(site: Website, made: MergedPage[], styles: Website['pages'][number]['styles']): Website {
  const taken = new Set(site.pages.map(({ slug }) => slug))
  const counts = new Map<string, number>()
  const pages = made.map(({ name, component }) => {
    const base = slugFor(name, [])
    let slug = base
    for (let number = counts.get(base) ?? 2; taken.has(slug); number += 1) {
      slug = `${base}-${number}`
      counts.set(base, number + 1)
    }
    taken.add(slug)
    const html = cleanBuiltMarkup(component)
    return { id: crypto.randomUUID(), name, slug, component: html, styles, html }
  })
  return { ...site, pages: [...site.pages, ...pages] }
}
