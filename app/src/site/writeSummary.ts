import { translations } from '~/packages/core/translations'
import { findPage } from '~/modules/site/services/allPages'
import { siteCategories } from '~/modules/site/services/data/categories'
import { siteProducts } from '~/modules/site/services/data/products'
import { comparisonPath } from '~/modules/site/services/data/slugs'
import { localizedPath } from '~/modules/site/services/languages'
import { siteOrigin } from '~/modules/site/services/sitemap'

const corePages = ['/', '/platform', '/demo', '/compare', '/integrations', '/security', '/blog', '/about']

const link = (name: string, path: string, text = '') =>
  `- [${name}](${siteOrigin}${localizedPath(path, 'en')})${text && `: ${text}`}`

/** What the website says, for programs that read it for somebody. The long form has all products, comparisons and questions. */
export function writeSummary(form: 'short' | 'long' = 'short'): string {
  const { t } = translations.textsOf('site')
  const core = corePages.flatMap((path) => {
    const { title, description } = findPage(path).page?.describe(t) ?? {}
    return title ? [link(title, path, description)] : []
  })
  const long = [
    '## What each product does',
    ...siteProducts.map(({ name, description, acts, features }) =>
      [
        `### ${name}`,
        description,
        [...acts.map(([title, text]) => `- ${title}: ${text}`), ...features.map((feature) => `- ${feature}`)].join(
          '\n',
        ),
      ].join('\n\n'),
    ),
    '## Comparisons',
    ...siteCategories.map((category) =>
      [
        `### ${category.displayName}`,
        category.competitors
          .map((competitor) => link(competitor.name, comparisonPath(category, competitor), competitor.description))
          .join('\n'),
      ].join('\n\n'),
    ),
    '## Frequently asked questions',
    ...siteCategories.flatMap(({ faq }) => faq.map(({ q, a }) => `**${q}** ${a}`)),
  ]
  return `${[
    '# Zorvex',
    '> One program for the whole company: sales, invoices, design, mail, stock and pay share the same customers, products and people.',
    'Zorvex runs in the browser. Companies begin with one product and add others when they need them.',
    '## Core pages',
    core.join('\n'),
    '## Products & modules',
    siteProducts.map(({ slug, name, description }) => link(name, `/products/${slug}`, description)).join('\n'),
    '## Sitemaps',
    link('Sitemap index', '/sitemap.xml'),
    ...(form === 'long' ? long : []),
  ].join('\n\n')}\n`
}
