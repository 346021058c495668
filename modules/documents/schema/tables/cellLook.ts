import type { Editor } from '@tiptap/core'
import type { EditorState } from '@tiptap/pm/state'
import { changeAttributes, chosenCells } from './tableSizes'

export type VerticalPlace = 'top' | 'middle' | 'bottom'
export type HorizontalPlace = 'left' | 'center' | 'right'

/** Where the text stands in the chosen cell. */
export function cellPlaceAt(state: EditorState): string | undefined {
  const cell = chosenCells(state)[0]?.node
  if (!cell) return undefined
  const { verticalAlign, align } = cell.attrs
  return `${verticalAlign ?? 'top'} ${cell.firstChild?.attrs.textAlign ?? align ?? 'left'}`
}

/** Moves the text of the chosen cells. Its lines carry how they are aligned, as everywhere. */
export function placeInCells({ view }: Editor, vertical: VerticalPlace, horizontal: HorizontalPlace): boolean {
  const cells = chosenCells(view.state)
  const lines = cells.flatMap(({ node, position }) => {
    const found: { node: typeof node; position: number }[] = []
    node.descendants((line, at) => {
      if (line.type.spec.attrs?.textAlign) found.push({ node: line, position: position + 1 + at })
      return !line.isTextblock
    })
    return found
  })
  const textAlign = horizontal === 'left' ? null : horizontal
  return changeAttributes(view, [...cells, ...lines], ({ node }) =>
    node.type.spec.tableRole ? { verticalAlign: vertical === 'top' ? null : vertical, align: null } : { textAlign },
  )
}

const line = '1px solid #8a909c'

export const cellBorders = {
  usual: () => null,
  all: () => line,
  outline: (isAtEdge: boolean) => (isAtEdge ? line : 'none'),
  none: () => 'none',
} satisfies Record<string, (isAtEdge: boolean) => string | null>

/** Draws lines around the chosen cells, or takes them away. */
export function drawBorders({ view }: Editor, kind: keyof typeof cellBorders): boolean {
  return changeAttributes(view, chosenCells(view.state), ({ isAt }) =>
    Object.fromEntries(Object.entries(isAt).map(([side, isAtEdge]) => [`border${side}`, cellBorders[kind](isAtEdge)])),
  )
}
