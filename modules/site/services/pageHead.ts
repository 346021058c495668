import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { translations } from '~/packages/core/translations'
import type { SiteHostInfo } from '~/packages/core/hosts/detectSiteHost'
import type { SiteAddress } from './allPages'
import { localizedPath } from './languages'
import { writtenLanguages } from './loadSiteBundle'
import type { SitePage } from './sitePage'

export type HeadTag = { name: 'meta' | 'link'; attributes: Record<string, string> }

/** A page in each language that it is written in, English last for all others. */
export function sitemapAlternates(page: SitePage, base: string): { lang: string; href: string }[] {
  if (!page.isInAllLanguages) return []
  const at = (language: (typeof writtenLanguages)[number]) => base + localizedPath(page.path, language)
  return [
    ...writtenLanguages.map((language) => ({ lang: language, href: at(language) })),
    { lang: 'x-default', href: at('en') },
  ]
}

/** What browsers, crawlers and other sites read of a page. */
export function headOf(
  { language, page }: SiteAddress,
  { base, forceNoIndex }: SiteHostInfo,
): { title: string; tags: HeadTag[] } {
  const { t } = translations.textsOf('site')
  const meta = (name: string, content: string): HeadTag => ({ name: 'meta', attributes: { name, content } })
  const noIndex = meta('robots', 'noindex')
  if (!page) return { title: `${t('site:errors.notFound', 'Page not found')} · Zorvex`, tags: [noIndex] }

  const { title, description } = page.describe(t)
  const whole = title.includes('Zorvex') ? title : `${title} · Zorvex`
  // Where a page has no texts in a language it shows those of the English one, and is the same for crawlers.
  const isOwn = page.isInAllLanguages && writtenLanguages.includes(language)
  const address = base + localizedPath(page.path, isOwn ? language : 'en')
  const shared = Object.entries({
    'og:title': whole,
    'og:description': description,
    'og:url': address,
    'og:image': `${base}/images/social-card.png`,
  }).map(([property, content]): HeadTag => ({ name: 'meta', attributes: { property, content } }))
  return {
    title: whole,
    tags: [
      meta('description', description),
      { name: 'link', attributes: { rel: 'canonical', href: address } },
      ...sitemapAlternates(page, base).map(({ lang, href }): HeadTag => ({
        name: 'link',
        attributes: { rel: 'alternate', hreflang: lang, href },
      })),
      ...shared,
      ...(forceNoIndex || page.isHidden ? [noIndex] : []),
    ],
  }
}

const mark = 'data-site-head'

/** Puts it in place of what the former page said. */
export function showHead({ title, tags }: ReturnType<typeof headOf>): void {
  document.title = title
  document.head.querySelectorAll(`[${mark}]`).forEach((tag) => tag.remove())
  for (const { name, attributes } of tags) {
    const tag = document.createElement(name)
    for (const [key, value] of Object.entries({ ...attributes, [mark]: '' })) tag.setAttribute(key, value)
    document.head.append(tag)
  }
}

/** The same for pages that the build writes. */
export const writeHead = ({ title, tags }: ReturnType<typeof headOf>): string =>
  [
    `<title>${escapeMarkup(title)}</title>`,
    ...tags.map(({ name, attributes }) => {
      const written = Object.entries(attributes).map(([key, value]) => `${key}="${escapeMarkup(value)}"`)
      return `<${name} ${mark} ${written.join(' ')}>`
    }),
  ].join('\n')
