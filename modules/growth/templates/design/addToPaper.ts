import type { Component, Editor } from 'grapesjs'
import { addPart, placeFor } from '~/shared/builder/parts/addPart'

/** The box that dresses all of a paper, where it has one. */
function dressOf(builder: Editor): Component | undefined {
  const [first, ...others] = builder.getWrapper()?.components().models ?? []
  const isBox = first?.get('tagName') === 'div' && first.components().length > 1
  return isBox && others.length === 0 ? first : undefined
}

/** How far the words of a part stand from the sides of the paper. */
function edgesOf(part: Component | undefined): string {
  const element = part?.getEl()
  const look = element?.ownerDocument.defaultView?.getComputedStyle(element)
  if (!look) return '0'
  return `0 ${parseFloat(look.paddingRight) + parseFloat(look.marginRight)}px 0 ${parseFloat(look.paddingLeft) + parseFloat(look.marginLeft)}px`
}

/** Adds to a paper, within the box that dresses it: beside that it would have neither its font nor its edges. */
export function addToPaper(builder: Editor, markup: string): void {
  const place = placeFor(builder, markup)
  const dress = dressOf(builder)
  if (!dress || !place?.parent.is('wrapper')) return void addPart(builder, markup, place)
  const parts = dress.components().models
  const selected = builder.getSelected()
  const beside = parts.findIndex((part) => selected && (part === selected || part.contains(selected)))
  const at = beside < 0 ? parts.length : beside + 1
  const dressed = markup.replace(/^<\w+/, (tag) => `${tag} style="margin:${edgesOf(parts[at - 1])}"`)
  addPart(builder, dressed, { parent: dress, at })
}
