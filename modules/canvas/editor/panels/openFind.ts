import type { OpenDesign } from '~/modules/canvas/editor/openDesign'

export const findFieldId = 'find-in-design'

/** Opens the search in the texts of a design, or goes back to its field. */
export function openFind(design: OpenDesign): void {
  design.update({ panel: 'find' })
  const field = document.getElementById(findFieldId)
  if (!(field instanceof HTMLInputElement)) return
  field.focus()
  field.select()
}
