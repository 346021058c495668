import { frameOfPage } from './pageFrame'
import type { Website } from './website'
import { slugFor } from '~/shared/builder/pages/builtPages'
import { text } from '~/packages/core/text'

export const pageLabels = {
  add: text('website:pages.added', 'Page added'),
  copy: text('website:pages.copied', 'Page duplicated'),
  remove: text('website:pages.removed', 'Page deleted'),
  rename: text('website:pages.renamed', 'Page renamed'),
  move: text('website:pages.moved', 'Page moved'),
  addToMenu: text('website:pages.addToMenu', 'Add to menu'),
}

/** The first page stands at the address of the site itself, whatever it is called. */
const withAddresses = (website: Website): Website => {
  const pages: Website['pages'] = []
  for (const page of website.pages) {
    const taken = pages.map(({ slug }) => slug)
    const slug =
      pages.length === 0 ? '' : page.slug && !taken.includes(page.slug) ? page.slug : slugFor(page.name, taken)
    pages.push(slug === page.slug ? page : { ...page, slug })
  }
  return { ...website, pages }
}

/** It has the header and footer of the first page, as that is `now`. */
export function addPage(website: Website, id: string, name: string, now = website): Website {
  const [first] = now.pages
  const frame = first ? frameOfPage(first) : { component: '', styles: [], html: '' }
  return withAddresses({ ...website, pages: [...website.pages, { id, name, slug: '', ...frame }] })
}

/** Of a page as it is now. */
export function copyPage(website: Website, original: string, id: string, name: string): Website {
  const at = website.pages.findIndex((page) => page.id === original)
  const page = website.pages[at]
  return page
    ? withAddresses({ ...website, pages: website.pages.toSpliced(at + 1, 0, { ...page, id, name, slug: '' }) })
    : website
}

export const removePage = (website: Website, id: string): Website =>
  website.pages.length > 1
    ? withAddresses({ ...website, pages: website.pages.filter((page) => page.id !== id) })
    : website

const isLinked = ({ pages }: Website, slug: string): boolean =>
  pages.some(({ html }) => html.includes(`href="/${slug}"`) || html.includes(`href="/${slug}#`))

/**
 * The address of a page follows its name, as long as nothing on the site as it is `now` leads there. Where it is `published`, ads,
 * searches and emails may.
 */
export const renamePage = (
  website: Website,
  id: string,
  name: string,
  now = website,
  published: readonly string[] = [],
): Website =>
  withAddresses({
    ...website,
    pages: website.pages.map((page) =>
      page.id === id
        ? { ...page, name, slug: published.includes(page.slug) || isLinked(now, page.slug) ? page.slug : '' }
        : page,
    ),
  })

export function movePage(website: Website, id: string, by: -1 | 1): Website {
  const from = website.pages.findIndex((page) => page.id === id)
  const page = website.pages[from]
  if (!page || !website.pages[from + by]) return website
  return withAddresses({ ...website, pages: website.pages.toSpliced(from, 1).toSpliced(from + by, 0, page) })
}
