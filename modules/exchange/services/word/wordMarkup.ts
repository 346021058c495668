import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { childAt, childrenOf } from '~/modules/exchange/services/slides/officePackage'

/** A value of a property; `val` where it has but one. */
export const valueOf = (element: Element | undefined, name = 'val'): string | undefined =>
  element?.getAttribute(`w:${name}`) ?? undefined

export function countOf(element: Element | undefined, name = 'val'): number | undefined {
  const value = valueOf(element, name)
  return value && Number.isFinite(Number(value)) ? Number(value) : undefined
}

/** A property that is there is set, unless it says that it is not. */
export const isSet = (element: Element | undefined): boolean =>
  element !== undefined && !['0', 'false', 'off', 'none'].includes(valueOf(element) ?? '')

/** Lengths count 1440 an inch. */
export const inches = (length: number): number => Math.round((length / 1440) * 1000) / 1000
export const pixels = (length: number): number => Math.round(length / 15)

/** Attributes with the values that are there, escaped. */
export const attributes = (values: { [name: string]: string | number | boolean | undefined }): string =>
  Object.entries(values)
    .map(([name, value]) =>
      value === undefined || value === '' || value === false ? '' : ` ${name}="${escapeMarkup(String(value))}"`,
    )
    .join('')

export const colorOf = (value: string | undefined): string | undefined =>
  value && /^[\da-f]{6}$/i.test(value) ? `#${value.toLowerCase()}` : undefined

export type WordStyles = {
  /** The properties of a style and of those that it is based on, the nearest first. */
  chain: (id: string | undefined, kind: 'paragraph' | 'character' | 'table') => Element[]
  usual: Element | undefined
}

export function readStyles(root: Element | undefined): WordStyles {
  const all = childrenOf(root, 'style')
  const byId = new Map(all.map((style) => [valueOf(style, 'styleId'), style]))
  const usualOf = (kind: string) =>
    all.find((style) => valueOf(style, 'type') === kind && ['1', 'true'].includes(valueOf(style, 'default') ?? ''))
  const chains = new Map<string, Element[]>()
  return {
    usual: childAt(root, 'docDefaults', 'rPrDefault', 'rPr'),
    chain(id, kind) {
      const key = `${kind} ${id ?? ''}`
      const known = chains.get(key)
      if (known) return known
      const found: Element[] = []
      let style = id ? byId.get(id) : kind === 'paragraph' ? usualOf(kind) : undefined
      // A damaged file may have styles that are based on each other.
      while (style && !found.includes(style)) {
        found.push(style)
        style = byId.get(valueOf(childAt(style, 'basedOn')))
      }
      chains.set(key, found)
      return found
    },
  }
}

/** The first of some properties that says anything about `name`. */
export function firstOf(from: (Element | undefined)[], name: string): Element | undefined {
  for (const properties of from) {
    const found = childAt(properties, name)
    if (found) return found
  }
  return undefined
}
