import type { Component, Editor } from 'grapesjs'
import { cleanBuiltMarkup } from '~/shared/builder/cleanBuilt'
import { goOnWith } from './goOnWith'

type Place = { parent: Component; at: number }

const isWhole = (markup: string) => /^\s*<(section|header|footer|main)\b/i.test(markup)

/** The part of the page itself in which something lies. */
function topOf(part: Component): Component {
  let top = part
  for (let above = part.parent(); above && !above.is('wrapper'); above = above.parent()) top = above
  return top
}

/** What would become one more column stands below all of them. */
function besideGrid(part: Component): Component {
  const above = part.parent()
  const element = above?.getEl()
  const isGrid = element?.ownerDocument.defaultView?.getComputedStyle(element).display === 'grid'
  return above && isGrid ? besideGrid(above) : part
}

/** Sections stand below the chosen one, and all else right after what is chosen. */
export function placeFor(builder: Editor, markup: string): Place | undefined {
  const page = builder.getWrapper()
  if (!page) return undefined
  const selected = builder.getSelected()
  const end = { parent: page, at: page.components().length }
  if (!selected || selected.is('wrapper')) {
    const last = page.components().at(-1)
    // A footer stays the last of a page.
    if (last?.get('tagName') === 'footer') return { parent: page, at: end.at - 1 }
    return end
  }
  if (isWhole(markup)) return { parent: page, at: topOf(selected).index() + 1 }
  const beside = besideGrid(selected)
  const parent = beside.parent()
  // What holds nothing, such as a picture, may stand on the page itself.
  const isSection = parent?.is('wrapper') && Boolean(beside.get('droppable'))
  return isSection || !parent ? { parent: beside, at: beside.components().length } : { parent, at: beside.index() + 1 }
}

/** Adds cleaned markup to the page, brings it into view and goes on with it. */
export function addPart(builder: Editor, markup: string, place = placeFor(builder, markup)): Component | undefined {
  if (!place) return undefined
  const [added] = place.parent.append(cleanBuiltMarkup(markup), { at: place.at })
  if (!added) return undefined
  builder.select(added)
  try {
    builder.Canvas.scrollTo(added, { behavior: 'smooth', block: 'nearest' })
  } catch {
    // Where it can't be scrolled to, it is there all the same.
  }
  goOnWith(builder, added)
  return added
}
