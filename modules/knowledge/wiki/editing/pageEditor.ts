import { createObservable } from '~/shared/editor/observable'
import { chosenIn } from '~/modules/knowledge/wiki/text/caret'
import { formatted, hasMark, type MarkKind, toggleMark } from '~/modules/knowledge/wiki/text/formattedText'
import { textOf, typeOf } from '~/modules/knowledge/wiki/page/blocks'
import { rowsInView } from '~/modules/knowledge/wiki/page/blockTree'
import type { OpenPage } from '~/modules/knowledge/wiki/page/openPage'
import type { StepName } from '~/modules/knowledge/wiki/page/pageHistory'

/** Whole blocks that are chosen: from the one where that began to the one where it ends. */
export type ChosenBlocks = { from: string; to: string; ids: ReadonlySet<string> }

/** What the parts of the screen need to change an open page. */
export type PageEditor = {
  page: OpenPage
  pageId: string
  chosen: ReturnType<typeof createObservable<ChosenBlocks | undefined>>
  /** Formats for what is typed next, switched without chosen text. */
  pending: { id: string; at: number; kinds: Set<MarkKind> } | undefined
  addPictures: (id: string, files: File[]) => void
  /** Does what somebody changes in a database, as a step of the page. */
  onDatabaseStep: (step: { redo: () => void; undo: () => void }) => void
}

export const createPageEditor = (
  page: OpenPage,
  pageId: string,
  addPictures: PageEditor['addPictures'],
): PageEditor => ({
  page,
  pageId,
  chosen: createObservable<ChosenBlocks | undefined>(undefined),
  pending: undefined,
  addPictures,
  onDatabaseStep: (step) => page.perform({ type: 'beside_blocks', ...step }, 'Database'),
})

export const textField = (id: string) => document.querySelector<HTMLElement>(`[data-text="${id}"]`)

/** The block in whose text the caret stands, with what is chosen there. */
export function writingPlace(): { id: string; field: HTMLElement; from: number; to: number } | undefined {
  const node = document.getSelection()?.anchorNode
  const element = node instanceof Element ? node : node?.parentElement
  const field = element?.closest<HTMLElement>('[data-text]')
  const chosen = field?.isContentEditable ? chosenIn(field) : undefined
  return field?.dataset.text && chosen ? { id: field.dataset.text, field, ...chosen } : undefined
}

export function chooseBlocks({ page, chosen }: PageEditor, from: string, to: string): void {
  const ids = rowsInView(page.tree, ({ is_collapsed }) => is_collapsed === true).map(({ id }) => id)
  const ends = [ids.indexOf(from), ids.indexOf(to)].toSorted((a, b) => a - b)
  chosen.set({ from, to, ids: new Set(ids.slice(ends[0], (ends[1] ?? 0) + 1)) })
}

export const chosenIds = ({ page, chosen }: PageEditor): string[] =>
  [...(chosen.get()?.ids ?? [])].filter((id) => page.tree.blocks.has(id))

/** What a command is about: the chosen blocks, or the one in which somebody writes. */
export function currentIds(editor: PageEditor): string[] {
  const chosen = chosenIds(editor)
  const place = writingPlace()
  return chosen.length > 0 ? chosen : place ? [place.id] : []
}

const names: Record<MarkKind, StepName> = {
  bold: 'Bold',
  italic: 'Italic',
  underline: 'Underline',
  strikethrough: 'Strikethrough',
  code: 'Inline code',
  link: 'Link',
  page: 'Mention',
  person: 'Mention',
  group: 'Mention',
}

/** Sets a format for the chosen text or takes it away; without any, for what is typed next. */
export function applyInlineFormat(editor: PageEditor, kind: MarkKind, link?: string): void {
  const place = writingPlace()
  const block = place && editor.page.block(place.id)
  if (!place || !block || typeOf(block) === 'code') return
  const { id, from, to } = place
  if (from === to) {
    const { pending } = editor
    const kinds = new Set(pending?.id === id && pending.at === from ? pending.kinds : [])
    if (!kinds.delete(kind)) kinds.add(kind)
    editor.pending = { id, at: from, kinds }
    return
  }
  formatText(editor.page, place, kind, link)
}

export function formatText(
  page: OpenPage,
  { id, from, to }: { id: string; from: number; to: number },
  kind: MarkKind,
  link?: string,
): void {
  const block = page.block(id)
  if (!block) return
  const { marks: _, ...others } = block.content
  const step = kind === 'link' && link === undefined ? 'Link removed' : names[kind]
  page.saveBlockContent(id, { ...others, ...toggleMark(textOf(block), from, to, kind, link) }, step, { id, from, to })
}

/** Takes a link away from all of the text that has it. */
export function removeLink(page: OpenPage, { id, from, to }: { id: string; from: number; to: number }): void {
  const block = page.block(id)
  if (!block) return
  const { text, marks = [] } = textOf(block)
  const { marks: _, ...others } = block.content
  const left = marks.filter((mark) => mark.kind !== 'link' || mark.to <= from || mark.from >= Math.max(to, from + 1))
  page.saveBlockContent(id, { ...others, ...formatted(text, left) }, 'Link removed', { id, from, to })
}

export function isFormatted(
  page: OpenPage,
  { id, from, to }: { id: string; from: number; to: number },
  kind: MarkKind,
) {
  const block = page.block(id)
  return block !== undefined && hasMark(textOf(block), from, to, kind)
}
