/*
 * Adds links to the menus of pages and takes them out, where a menu is whatever carries the class
 * `site-links`. A page holds its content twice, as a component and as html, and the component is
 * itself either markup or a tree; each change is made to both so that they agree. Nothing is
 * altered in place: changed pages and parts are copies.
 */
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import type { BuiltPage, BuiltPages } from '~/shared/builder/pages/builtPages'

type Link = { name: string; slug: string }

const menu = 'site-links'
/**
 * Limits adding only; a menu that is longer already keeps its links.
 */
const mostLinks = 6
/**
 * The closing tag is only looked ahead to, not matched, so text put after the match lands inside
 * the nav.
 */
const menuInMarkup = /(<nav\b[^>]*\bclass="[^"]*\bsite-links\b[^"]*"[^>]*>)([\s\S]*?)(?=<\/nav>)/g

/**
 * Splitting at `<a` gives one piece more than there are links: five links make six pieces and
 * leave room, six make seven and the menu stays as it is.
 */
const inMarkup = (markup: string, { name, slug }: Link): string =>
  markup.replaceAll(menuInMarkup, (whole, _start, links: string) =>
    links.includes(`href="/${slug}"`) || links.split('<a').length > mostLinks
      ? whole
      : `${whole}<a href="/${escapeMarkup(slug)}">${escapeMarkup(name)}</a>`,
  )

/**
 * A class is stored as a bare string or as an object with a `name`.
 */
const isMenu = (classes: Json | undefined) =>
  Array.isArray(classes) && classes.some((one) => one === menu || jsonText(jsonObject(one).name) === menu)

/**
 * Walks down until it meets a menu and does not look inside that one. A part without a list of
 * components comes back unchanged.
 */
function inPart(part: Json, link: Link): Json {
  if (Array.isArray(part)) return part.map((one) => inPart(one, link))
  const { classes, components } = jsonObject(part)
  if (!Array.isArray(components)) return part
  if (!isMenu(classes)) return { ...jsonObject(part), components: inPart(components, link) }
  const href = `/${link.slug}`
  const isThere = components.some((one) => jsonObject(jsonObject(one).attributes).href === href)
  if (isThere || components.length >= mostLinks) return part
  const made = {
    type: 'link',
    tagName: 'a',
    attributes: { href },
    components: [{ type: 'textnode', content: link.name }],
  }
  return { ...jsonObject(part), components: [...components, made] }
}

/** A page whose menu leads to another one, too, as long as there is room. */
export const withMenuLink = (page: BuiltPage, link: Link): BuiltPage => ({
  ...page,
  component: typeof page.component === 'string' ? inMarkup(page.component, link) : inPart(page.component, link),
  html: inMarkup(page.html, link),
})

/** The menus of all pages lead to one, too. */
export function withPageInMenus<Site extends BuiltPages>(site: Site, id: string): Site {
  const page = site.pages.find((one) => one.id === id)
  return page ? { ...site, pages: site.pages.map((one) => withMenuLink(one, page)) } : site
}

const outOfMarkup = (markup: string, slug: string): string =>
  markup.replaceAll(menuInMarkup, (_whole, start: string, links: string) => {
    // The lookahead keeps `<a` at the start of each piece, so a link goes as a whole, along with
    // any text up to the next one.
    const others = links.split(/(?=<a\b)/).filter((link) => !link.includes(`href="/${slug}"`))
    return start + others.join('')
  })

function outOfPart(part: Json, slug: string): Json {
  if (Array.isArray(part)) return part.map((one) => outOfPart(one, slug))
  const { classes, components } = jsonObject(part)
  if (!Array.isArray(components)) return part
  const left = isMenu(classes)
    ? components.filter((one) => jsonObject(jsonObject(one).attributes).href !== `/${slug}`)
    : outOfPart(components, slug)
  return { ...jsonObject(part), components: left }
}

/** No menu leads to a page any more. */
export function withoutPageInMenus<Site extends BuiltPages>(site: Site, id: string): Site {
  const slug = site.pages.find((one) => one.id === id)?.slug
  // An unknown id or an empty slug gives back the same site, so links to `/` stay.
  if (!slug) return site
  const pages = site.pages.map((page) => ({
    ...page,
    component: typeof page.component === 'string' ? outOfMarkup(page.component, slug) : outOfPart(page.component, slug),
    html: outOfMarkup(page.html, slug),
  }))
  return { ...site, pages }
}
