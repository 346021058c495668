import type { SeoSettings } from './website'
import { fontStylesheet } from '~/packages/core/documents/webFonts'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { directionOf } from '~/packages/core/languages/directionOf'
import { languageOfTag } from '~/packages/core/languages/formats'
import { languageWritten } from '~/packages/core/languages/languageWritten'
import { withoutSampleMarks } from '~/packages/core/markup/sampleMarks'
import { lineOf } from '~/packages/core/markup/textOf'
import { cleanBuiltMarkup } from '~/shared/builder/cleanBuilt'

const withoutEnd = (css: string) => css.replaceAll(/<\/style/gi, '<\\/style')

/** Where lines end in languages that are written without spaces, or whose words browsers would part. */
const wordBreaks: Record<string, string | undefined> = {
  ko: 'body{word-break:keep-all}\n',
  ja: 'h1,h2,h3{word-break:auto-phrase}\n',
}

/** One page of a site as a whole document. */
export function buildPublishedSiteHtml(
  body: string,
  css: string,
  seo: SeoSettings = {},
  fallbackTitle = '',
  language = seo.language || languageWritten(lineOf(body)),
): string {
  const meta = (kind: 'name' | 'property', name: string, value?: string) =>
    value ? `<meta ${kind}="${name}" content="${escapeMarkup(value)}">` : ''
  const link = (rel: string, address?: string) => (address ? `<link rel="${rel}" href="${escapeMarkup(address)}">` : '')
  const fonts = new URL(fontStylesheet('Manrope'), location.origin).href
  return `<!DOCTYPE html>
<html lang="${escapeMarkup(language)}" dir="${directionOf(languageOfTag(language))}">
<head>
<meta charset="UTF-8">
<meta name="viewport" content="width=device-width, initial-scale=1.0">
<title>${escapeMarkup(seo.pageTitle || fallbackTitle || 'Published Website')}</title>
${[
  meta('name', 'description', seo.metaDescription),
  meta('property', 'og:title', seo.ogTitle),
  meta('property', 'og:description', seo.ogDescription),
  meta('property', 'og:image', seo.ogImage),
  link('canonical', seo.canonicalUrl),
  meta('name', 'robots', seo.robots),
  link('icon', seo.favicon),
  link('stylesheet', fonts),
]
  .filter(Boolean)
  .join('\n')}
<style>${wordBreaks[language.slice(0, 2)] ?? ''}${withoutEnd(css)}</style>
</head>
<body>${withoutSampleMarks(cleanBuiltMarkup(body))}</body>
</html>
`
}
