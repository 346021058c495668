import type { Component, Editor } from 'grapesjs'
import { readColor } from '~/packages/core/brand/readColor'
import { fontFamiliesOf } from '~/packages/core/documents/webFonts'

/** Where a look of the whole site or mail is kept, and what it is until somebody chooses one. */
export type GlobalStyle = { selector: string; property: string; usual?: string }

const allHeadings = 'h1, h2, h3, h4, h5, h6'

const plain = (selector: string) => selector.replace(/\s/g, '')
const ruleOf = (builder: Editor, selector: string) =>
  builder.Css.getRules().findLast((rule) => !rule.getAtRule() && plain(rule.selectorsToString()) === plain(selector))

/** Browsers write colours and typefaces in forms of their own. */
const written = (property: string, value: string): string =>
  property === 'font-family'
    ? (fontFamiliesOf(value.replaceAll('"', "'"))?.[0] ?? value)
    : property.endsWith('color')
      ? (readColor(value) ?? value).toLowerCase()
      : value

/** Empty where nothing is set, or what is usual. A typeface is answered by its name. */
export function globalValue(builder: Editor, { selector, property, usual }: GlobalStyle): string {
  const value: unknown = ruleOf(builder, selector)?.getStyle()[property]
  if (typeof value !== 'string' || !value) return ''
  const own = written(property, value)
  return usual !== undefined && own === written(property, usual) ? '' : own
}

/** What is seen there where nobody has set anything: what is usual, or else what the first such part has on the page. */
export function seenValue(builder: Editor, { selector, property, usual }: GlobalStyle): string {
  if (usual) return written(property, usual)
  const page = builder.Canvas.getDocument()
  const view = page?.defaultView
  if (!view) return ''
  // A button is a link, too, but has colours of its own.
  const isPlain = (one: Element) => view.getComputedStyle(one).backgroundColor === 'rgba(0, 0, 0, 0)'
  const part = [...page.querySelectorAll(selector)].find(isPlain) ?? page.body
  const seen = view.getComputedStyle(part).getPropertyValue(property)
  return seen ? written(property, seen) : ''
}

/** Holds on every page at once. An empty value leads back to what is usual. */
export function setGlobalValue(builder: Editor, style: GlobalStyle, value: string): void {
  const { selector, property, usual } = style
  const rule = ruleOf(builder, selector)
  const next = value || usual
  if (!next) rule?.removeStyle(property)
  else if (rule) rule.addStyle({ [property]: next })
  else builder.Css.addRules(`${selector}{${property}:${next}}`)
}

const sizes = (names: Record<string, string>) =>
  Object.entries(names).map(([selector, usual]) => ({ selector, property: 'font-size', usual }))

const common = {
  headings: { selector: allHeadings, property: 'color' },
  headingFont: { selector: allHeadings, property: 'font-family' },
  links: { selector: 'a', property: 'color' },
}

export const siteLooks = {
  ...common,
  background: { selector: 'body', property: 'background-color', usual: '#ffffff' },
  text: { selector: 'body', property: 'color', usual: '#1d2433' },
  textSize: { selector: 'body', property: 'font-size', usual: '17px' },
  textFont: { selector: 'body', property: 'font-family' },
  headingSizes: sizes({ h1: '64px', h2: '40px', h3: '22px' }),
  decoration: { selector: 'a', property: 'text-decoration-line' },
}
type GlobalLooks = typeof siteLooks

/** In mails the words stand in cells, which mail programs give a look of their own. */
export const mailLooks: GlobalLooks = {
  ...common,
  background: siteLooks.background,
  text: { selector: 'td', property: 'color', usual: '#20302c' },
  textSize: { selector: 'td', property: 'font-size', usual: '16px' },
  textFont: { selector: 'td', property: 'font-family' },
  headingSizes: sizes({ h2: '32px', h3: '18px' }),
  decoration: { selector: 'a', property: 'text-decoration' },
}

const ownFamilies = ['Golos Text', 'Funnel Display']

/** What a part has of its own stands in it, in a rule with its id, or in one of a class that the builder made for it. */
const ownStyles = (builder: Editor, part: Component) => [
  part,
  ...[builder.Css.getIdRule(part.getId()) ?? []].flat(),
  ...part.getClasses().flatMap((name: string) => (/^c\d+$/.test(name) ? (builder.Css.getRule(`.${name}`) ?? []) : [])),
]

/** Blocks of mails bring their looks in each part. Where the whole mail has one, those that nobody has changed make room for it. */
export function followGlobalStyles(builder: Editor, brand: string[]): void {
  const { headingSizes, ...others } = mailLooks
  const all: GlobalStyle[] = [...Object.values(others), ...headingSizes]
  for (const { selector, property, usual } of all) {
    if (ruleOf(builder, selector)?.getStyle()[property] === undefined) continue
    for (const part of builder.getWrapper()?.find(selector) ?? []) {
      for (const kept of ownStyles(builder, part)) {
        const own: unknown = kept.getStyle()[property]
        if (typeof own !== 'string') continue
        const value = written(property, own)
        const isUsual = value === usual || (property === 'font-family' && [...ownFamilies, ...brand].includes(value))
        if (isUsual) kept.removeStyle(property)
      }
    }
  }
}
