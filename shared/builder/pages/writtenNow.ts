import type { Editor } from 'grapesjs'
import type { Json } from '~/packages/db/database.types'
import { cleanBuiltMarkup } from '~/shared/builder/cleanBuilt'

export type Written = { id: string; markup: string }

/** A text that is being written is in the page, but not in the builder's own record of it yet. */
export function writtenNow(builder: Editor): Written | undefined {
  const editing = builder.getEditing()
  const element = editing?.getEl()
  if (!editing || !element) return undefined
  const copy = element.cloneNode(true) as HTMLElement
  for (const part of copy.querySelectorAll('*'))
    for (const { name } of Array.from(part.attributes))
      if (/^data-(gjs|highlightable)|^(draggable|contenteditable)$/.test(name)) part.removeAttribute(name)
  return { id: editing.getId(), markup: cleanBuiltMarkup(copy.innerHTML) }
}

/** The stored form of a page with that text in it. */
export function withWritten(component: Json, written: Written): Json {
  if (Array.isArray(component)) return component.map((part) => withWritten(part, written))
  if (typeof component !== 'object' || component === null) return component
  const { attributes, components } = component
  const id = typeof attributes === 'object' && attributes && 'id' in attributes ? attributes.id : undefined
  if (id === written.id) return { ...component, components: written.markup, content: '' }
  return components ? { ...component, components: withWritten(components, written) } : component
}
