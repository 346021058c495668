import type { Node } from '@tiptap/pm/model'
import { finderOf, type FoundNode } from '~/modules/documents/schema/findNodes'
import type { PlannedCaption } from './captionPlan'
import { countHeading, createHeadingCounters, headingNumber, levelOf } from './headingNumbers'

export type CrossRefKind = 'caption' | 'heading' | 'bookmark' | 'footnote'
export type CrossRefFormat = 'full' | 'labelNumber' | 'headingNumber' | 'textOnly' | 'text' | 'page' | 'aboveBelow'

/** What a reference leads to, as it is now. */
export type CrossRefTarget = {
  kind: CrossRefKind
  id: string
  label: string
  /** Its number, for captions with the label. */
  fieldText: string
  text: string
  pos: number
  page: number
}

/** Where each kind of target stands, and by which attribute it is found. */
const targets: Record<CrossRefKind, { node: string; attribute: string }> = {
  caption: { node: 'caption', attribute: 'captionId' },
  heading: { node: 'heading', attribute: 'blockId' },
  bookmark: { node: 'bookmark', attribute: 'name' },
  footnote: { node: 'footnoteRef', attribute: 'noteId' },
}

export const targetNodes = finderOf(...Object.values(targets).map(({ node }) => node))

export const asCrossRefKind = (kind: unknown): CrossRefKind =>
  kind === 'heading' || kind === 'bookmark' || kind === 'footnote' ? kind : 'caption'

const find = (doc: Node, kind: CrossRefKind, id: string): FoundNode | undefined => {
  const { node: name, attribute } = targets[kind]
  return id
    ? targetNodes(doc).find(({ node }) => node.type.name === name && String(node.attrs[attribute] ?? '') === id)
    : undefined
}

const validPage = (page: unknown) => (Number.isInteger(page) && Number(page) > 0 ? Number(page) : 0)

function numberOfHeading(doc: Node, { node: heading, position: end }: FoundNode): string {
  const counters = createHeadingCounters()
  for (const { node, position } of targetNodes(doc)) {
    if (position > end) break
    if (node.type.name === 'heading') countHeading(counters, node)
  }
  return headingNumber(counters, levelOf(heading))
}

type Reference = { targetId?: string; targetKind?: unknown; page?: unknown }

/** What a reference leads to; nothing once that is deleted. */
export function resolveCrossRefTarget(
  doc: Node,
  { targetId, targetKind, page: storedPage }: Reference,
  captions: Map<string, PlannedCaption>,
  pageOf?: (position: number) => number,
): CrossRefTarget | undefined {
  const [kind, id] = [asCrossRefKind(targetKind), targetId ?? '']
  const found = find(doc, kind, id)
  if (!found) return undefined
  const { node, position: pos } = found
  const place = { kind, id, pos, page: pageOf?.(pos) || validPage(storedPage) }
  if (kind === 'caption') {
    const caption = captions.get(id)
    return caption && { ...place, label: caption.label, fieldText: caption.fieldText, text: caption.text }
  }
  if (kind === 'heading') {
    const text = node.textContent.trim()
    return { ...place, label: String(levelOf(node)), fieldText: numberOfHeading(doc, found), text }
  }
  if (kind === 'bookmark') return { ...place, label: 'bookmark', fieldText: '', text: id }
  const { noteType, label, noteNumber } = node.attrs
  return { ...place, label: String(noteType ?? 'footnote'), fieldText: String(label ?? noteNumber ?? ''), text: '' }
}

/** The words of a caption without the signs that part them from its number. */
export const textOnly = (text: string): string => text.replace(/^[\s:.–—-]+/, '').trim()

type Place = { fieldPos: number; aboveWord: string; belowWord: string }

/** What a reference says of its target. */
export function crossRefText(
  { fieldText, text, pos, page }: CrossRefTarget,
  format: string,
  { fieldPos, aboveWord, belowWord }: Place,
): string {
  if (format === 'labelNumber' || format === 'headingNumber') return fieldText || textOnly(text)
  if (format === 'textOnly') return textOnly(text)
  if (format === 'text') return text.trim()
  if (format === 'page') return page ? String(page) : ''
  if (format === 'aboveBelow') return pos < fieldPos ? aboveWord : belowWord
  if (!fieldText) return text.trim()
  // A number and a word would run into each other.
  return `${fieldText}${/^[\p{L}\p{N}]/u.test(text) ? ' ' : ''}${text}`.trimEnd()
}

/** The place just inside the target of a reference. */
export function crossRefTargetPosition(doc: Node, { targetId, targetKind }: Reference): number | undefined {
  const found = find(doc, asCrossRefKind(targetKind), targetId ?? '')
  return found && found.position + 1
}
