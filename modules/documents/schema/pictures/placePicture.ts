import type { ResolvedPos } from '@tiptap/pm/model'
import { NodeSelection, type Transaction } from '@tiptap/pm/state'
import type { PictureAttributes } from './pictureMarkup'

/** A line of the text, and whether a picture is meant to stand below it. */
export type Line = { position: number; isBelow: boolean }

function depthOfLine(place: ResolvedPos): number {
  let { depth } = place
  while (depth > 1 && !place.node(depth).isTextblock) depth -= 1
  return depth
}

/** The text that a picture leaves behind if it leaves a line of its own: what it stands beside from then on. */
function lineBelow(place: ResolvedPos): number | undefined {
  const next = place.node(-1).maybeChild(place.index(-1) + 1)
  return next?.isTextblock && next.textContent ? place.after() + 1 : undefined
}

/**
 * Changes how a picture stands, and moves it to another line, as one step. One in the run of the text has a line of its own;
 * any other belongs to the paragraph that it stands beside.
 */
export function placePicture(
  tr: Transaction,
  at: number,
  changes: Partial<PictureAttributes>,
  line?: Line,
): Transaction {
  const place = tr.doc.resolve(at)
  const picture = place.nodeAfter
  if (!picture) return tr
  const next = picture.type.create({ ...picture.attrs, ...changes })
  const isInRun = next.attrs.dataWrap === 'inline'
  const isAlone = place.parent.childCount === 1
  const isOwnLine = line && line.position >= place.start() && line.position <= place.end()
  const target = line && !isOwnLine ? line.position : isInRun || !isAlone ? undefined : lineBelow(place)
  if (target === undefined) {
    tr.setNodeMarkup(at, null, next.attrs)
    return tr.setSelection(NodeSelection.create(tr.doc, at))
  }
  const isWholeLine = isAlone && place.node(-1).childCount > 1
  tr.delete(isWholeLine ? place.before() : at, isWholeLine ? place.after() : at + 1)
  const goal = tr.doc.resolve(tr.mapping.map(target))
  const depth = depthOfLine(goal)
  const text = goal.node(depth)
  if (!isInRun && text.type.contentMatch.matchType(next.type)) {
    const start = goal.start(depth)
    return tr.insert(start, next).setSelection(NodeSelection.create(tr.doc, start))
  }
  const edge = line?.isBelow ? goal.after(depth) : goal.before(depth)
  const paragraph = tr.doc.type.schema.nodes.paragraph?.create(null, next)
  if (paragraph) tr.insert(edge, paragraph).setSelection(NodeSelection.create(tr.doc, edge + 1))
  return tr
}
