import { allWithin, childAt } from '~/modules/exchange/services/slides/officePackage'

/** Styles from the one that counts most to the one that counts least. */
export type StyleChain = Element[]

/** What an element says of itself, as an attribute or, for some, as a property. */
export function saidBy(element: Element, name: string): string | undefined {
  const own = element.getAttribute(name) ?? childAt(element, 'Properties', name)?.textContent
  return own?.trim() || undefined
}

/** The first that says something. */
export function firstSaid(chain: StyleChain, name: string): string | undefined {
  for (const element of chain) {
    const said = saidBy(element, name)
    if (said !== undefined) return said
  }
  return undefined
}

const deepest = 20

/** Finds a style by its name, with those on which it builds. */
export function readStyles(root: Element | undefined): (reference: string | undefined) => StyleChain {
  const known = new Map<string, Element>()
  for (const name of ['ParagraphStyle', 'CharacterStyle', 'ObjectStyle'])
    for (const element of allWithin(root, name)) known.set(element.getAttribute('Self') ?? '', element)
  const chains = new Map<string, StyleChain>()
  return (reference = '') => {
    const found = chains.get(reference)
    if (found) return found
    const chain: StyleChain = []
    let style = known.get(reference)
    while (style && chain.length < deepest && !chain.includes(style)) {
      chain.push(style)
      const base = saidBy(style, 'BasedOn') ?? ''
      // Those that come with the program are called by their bare names.
      style = known.get(base) ?? known.get(`${style.localName}/${base}`)
    }
    chains.set(reference, chain)
    return chain
  }
}
