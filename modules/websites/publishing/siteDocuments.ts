import { buildPublishedSiteHtml } from '~/modules/websites/content/siteFile'
import { partsAround } from '~/modules/websites/content/pageFrame'
import { blockStyles } from '~/modules/websites/content/siteStyles'
import { formAttribute } from '~/modules/websites/forms/websiteForms'
import { addressAttribute } from '~/modules/websites/templates/brandedTemplate'
import type { Website } from '~/modules/websites/content/website'
import { withWholeAddresses } from '~/shared/builder/wholeAddresses'
import { cleanBuiltMarkup } from '~/shared/builder/cleanBuilt'
import { withStills } from '~/shared/builder/films'
import type { WorkspaceFont } from '~/shared/fonts/fontLoading'
import { cssOfPage } from '~/shared/builder/pages/builtPages'

export type SiteDocuments = { pages: { slug: string; document: string }[]; frame: string }

type Look = {
  name: string
  language: string
  /** Shown where the site itself says nothing. */
  icon?: string
  picture?: string
  fonts: WorkspaceFont[]
}

/** Places that the server fills are written as text first: cleaning takes comments away. */
const mark = crypto.randomUUID()
const withPlaces = (document: string) =>
  document.replaceAll(new RegExp(`\\[${mark} ([^\\]]*)\\]`, 'g'), (_, what: string) => `<!--${what}-->`)

/** Products, forms and the address of the company are drawn when somebody opens the page, as they are at that moment. */
function markPlaces(markup: string): string {
  if (!/data-(products|form|address)/.test(markup)) return markup
  const page = new DOMParser().parseFromString(markup, 'text/html')
  for (const place of page.querySelectorAll('[data-products]')) {
    const wanted = place.getAttribute('data-products')?.replaceAll(/[^\w -]/g, '') || 'all'
    place.textContent = `[${mark} products:${wanted}]`
  }
  for (const place of page.querySelectorAll(`[${formAttribute}]`)) {
    place.textContent = `[${mark} form:${place.getAttribute(formAttribute)?.replaceAll(/[^\w-]/g, '') ?? ''}]`
  }
  for (const place of page.querySelectorAll(`[${addressAttribute}]`)) {
    if (place.textContent?.trim() === place.getAttribute(addressAttribute)) place.textContent = `[${mark} address]`
    // Visitors need not know where it was.
    place.removeAttribute(addressAttribute)
  }
  return page.body.innerHTML
}

/** Header and footer of a page, for those that the shop adds. */
function frameOf(markup: string): string {
  const { header, footer } = partsAround(cleanBuiltMarkup(markup))
  return `${header}<main>[${mark} content]</main>${footer}`
}

/** Links between the pages hold wherever the site stands. */
const withSiteLinks = (document: string): string =>
  document.replaceAll(/(<(?:a|form|area)\b[^>]*?\s(?:href|action)=")\/(?!\/)/gi, '$1site:/')

/** A site as visitors get it: finished documents, in which nothing of ours runs. */
export function siteDocuments({ pages, styles, facts }: Website, look: Look): SiteDocuments {
  const { name, language, icon, picture, fonts } = look
  const finish = (body: string, css: string, title: string, isFirst: boolean) => {
    const { seo } = facts
    const shown = {
      ...seo,
      pageTitle: isFirst ? seo.pageTitle || name : `${title} · ${seo.pageTitle || name}`,
      ogTitle: isFirst ? seo.ogTitle || seo.pageTitle || name : title,
      ogDescription: seo.ogDescription || seo.metaDescription,
      ogImage: seo.ogImage || picture,
      favicon: seo.favicon || icon,
      // It names one page, and would hide all others.
      canonicalUrl: isFirst ? seo.canonicalUrl : undefined,
    }
    const document = buildPublishedSiteHtml(markPlaces(body), css, { seo: shown, title: name, language, fonts })
    return withSiteLinks(withWholeAddresses(withStills(withPlaces(document))))
  }
  const [first] = pages
  return {
    pages: pages.map((page, at) => ({
      slug: page.slug,
      document: finish(page.html, cssOfPage({ pages, styles }, page), page.name, at === 0),
    })),
    frame: first
      ? finish(frameOf(first.html), `${blockStyles}\n${cssOfPage({ pages, styles }, first)}`, name, true)
      : '',
  }
}
