import { elementsOf, tagsOf } from '~/packages/core/markup/elementsOf'
import { brandColors, type BrandFacts, factsOfPage, plain } from './brandFacts'

/** How a website looks and speaks, for a design that is to go with it. */
export type SiteLook = BrandFacts & {
  title?: string
  headings: string[]
  /** The most used first. */
  colors: string[]
  fonts: string[]
  /** Addresses of its pictures. */
  images: string[]
}

const [mostHeadings, mostColors, mostFonts, mostImages] = [12, 8, 4, 8]
const generic =
  /^(?:inherit|initial|unset|serif|sans-serif|monospace|cursive|system-ui|ui-.*|-apple-system|blinkmacsystemfont|var\(.*)$/i

/** Typefaces by name, without those that every device has under another one. */
function fontsIn(css: string): string[] {
  const counts = new Map<string, number>()
  for (const [, list = ''] of css.matchAll(/font-family\s*:([^;{}]{1,300})/gi)) {
    const first =
      list
        .split(',')[0]
        ?.replaceAll(/["']|!important/g, '')
        .trim() ?? ''
    if (first && !generic.test(first)) counts.set(first, (counts.get(first) ?? 0) + 1)
  }
  return [...counts].toSorted((one, other) => other[1] - one[1]).map(([font]) => font)
}

/** The style sheets that a page names. */
export const sheetsOf = (html: string, address: string): string[] =>
  tagsOf(html, 'link')
    .filter(({ rel = '', href }) => /\bstylesheet\b/i.test(rel) && href)
    .flatMap(({ href = '' }) => URL.parse(href, address)?.href ?? [])

export function lookOfSite(html: string, sheets: string, address: string): SiteLook {
  const facts = factsOfPage(html, address)
  const styles = elementsOf(html, 'style').map(({ inside }) => inside)
  const css = [...styles, ...(html.match(/style="[^"]*"/gi) ?? []), sheets].join(' ')
  const headings = ['h1', 'h2', 'h3'].flatMap((tag) =>
    elementsOf(html, tag).flatMap(({ inside }) => plain(inside) ?? []),
  )
  const sources = [
    ...tagsOf(html, 'meta').flatMap((tag) => (tag.property === 'og:image' ? (tag.content ?? []) : [])),
    ...tagsOf(html, 'img').flatMap(({ src }) => src ?? []),
  ]
  const images = sources.flatMap((src) => (/^data:/i.test(src) ? [] : (URL.parse(src, address)?.href ?? [])))
  const named = [facts.primaryColor, facts.secondaryColor].flatMap((color) => color ?? [])
  return {
    ...facts,
    title: plain(elementsOf(html, 'title')[0]?.inside),
    headings: [...new Set(headings)].slice(0, mostHeadings),
    colors: [...new Set([...named, ...brandColors(css)])].slice(0, mostColors),
    fonts: fontsIn(css).slice(0, mostFonts),
    images: [...new Set(images)].slice(0, mostImages),
  }
}
