import type { Node } from '@tiptap/pm/model'
import { useMemo } from 'react'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { readColor } from '~/packages/core/brand/readColor'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import type { Option } from '~/shared/ui/options'

const known = new WeakMap<Node, Set<string>>()

/** The colours within a piece of the text. Only pieces that were written in are looked through again. */
function colorsIn(piece: Node): Set<string> {
  const before = known.get(piece)
  if (before) return before
  const found = new Set<string>()
  const add = (value: unknown) => {
    const color = typeof value === 'string' && value.length < 40 && readColor(value)
    if (color) found.add(color)
  }
  const { fillColor, iconColor, iconName, borderColor, borderWidth } = piece.attrs
  add(fillColor)
  if (iconName) add(iconColor)
  if (borderWidth) add(borderColor)
  for (const { attrs } of piece.marks) add(attrs.color)
  for (const child of piece.children) for (const color of colorsIn(child)) found.add(color)
  known.set(piece, found)
  return found
}

const most = 12

/** What is offered wherever somebody picks a colour: those of the brand, then those that the document has already. */
export function useColorSwatches(): { swatches: Option[]; used: Option[] } {
  const { editor, project } = useDocumentEditor()
  const { data: swatches = [] } = useBrandSwatches(project.workspace_id)
  const { doc } = editor.state
  const used = useMemo(() => {
    const brand = new Set(swatches.map(({ value }) => value))
    return [...colorsIn(doc)]
      .filter((color) => !brand.has(color))
      .slice(0, most)
      .map((value) => ({ value, label: value.toUpperCase() }))
  }, [doc, swatches])
  return { swatches, used }
}
