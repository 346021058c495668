import type { Attrs, Node } from '@tiptap/pm/model'
import { finderOf } from '~/modules/documents/schema/findNodes'
import type { PlannedCaption } from './captionPlan'
import { textOnly } from './crossReferences'

/** A line of a table of figures. */
export type FigureEntry = { text: string; page: number; captionId: string }

export type TableOfFigures = {
  blockId: string
  /** The captions of this kind are listed. */
  label: string
  title: string
  showPageNumbers: boolean
  rightAlignPageNumbers: boolean
  leader: 'dots' | 'none'
  includeLabelAndNumber: boolean
  entries: FigureEntry[]
}

const usual: TableOfFigures = {
  blockId: '',
  label: '',
  title: '',
  showPageNumbers: true,
  rightAlignPageNumbers: true,
  leader: 'dots',
  includeLabelAndNumber: true,
  entries: [],
}

/** Attributes as they were stored, with the usual ones where none are, or none of that kind. */
export function normalizeTableOfFiguresAttrs(attrs: Attrs | null | undefined): TableOfFigures {
  const given = Object.entries(usual).filter(([name, value]) => typeof attrs?.[name] === typeof value)
  const merged = { ...usual, ...Object.fromEntries(given.map(([name]) => [name, attrs?.[name]])) }
  return {
    ...merged,
    leader: merged.leader === 'none' ? 'none' : 'dots',
    entries: Array.isArray(merged.entries) ? merged.entries : [],
  }
}

/** The captions that a table lists, with their pages. One whose page is not known keeps that which it had. */
export function collectFigureEntries(
  table: TableOfFigures,
  captions: PlannedCaption[],
  pageOf: (position: number) => number,
): FigureEntry[] {
  const pages = new Map(table.entries.map(({ captionId, page }) => [captionId, page]))
  return captions
    .filter(({ label }) => label === table.label)
    .map(({ captionId, fieldText, text, pos }) => {
      const words = textOnly(text)
      return {
        text: table.includeLabelAndNumber && words ? `${fieldText}: ${words}` : words || fieldText,
        page: pageOf(pos) || pages.get(captionId) || 0,
        captionId,
      }
    })
}

const tables = finderOf('tableOfFigures')

/** The table of figures with this name, else the one at this place. */
export function findTableOfFigures(
  doc: Node,
  { blockId, pos }: { blockId?: string; pos?: number },
): { pos: number; attrs: TableOfFigures } | undefined {
  const all = tables(doc)
  const found =
    (blockId && all.find(({ node }) => node.attrs.blockId === blockId)) || all.find(({ position }) => position === pos)
  return found && { pos: found.position, attrs: normalizeTableOfFiguresAttrs(found.node.attrs) }
}
