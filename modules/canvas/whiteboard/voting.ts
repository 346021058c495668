import { removeElements } from '~/modules/canvas/commands/changeElements'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import { usePart } from '~/shared/editor/observable'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { beginVote, type RunningVote, voteOf } from './session'

const voteSize = 32

const votesOn = ({ store, state }: OpenDesign): CanvasElement[] =>
  store.page(state.get().pageId)?.elements.filter(({ voteId }) => voteId) ?? []

const ownVotes = (design: OpenDesign, vote: RunningVote | undefined, userId: string): CanvasElement[] =>
  vote ? votesOn(design).filter(({ voteId, voterId }) => voteId === vote.id && voterId === userId) : []

/** How many of their votes somebody has given. */
export const useVotesUsed = (design: OpenDesign, vote: RunningVote | undefined, userId: string): number =>
  usePart(design.store.pages, () => ownVotes(design, vote, userId).length)

/** Counts from zero: what was counted before goes, and whoever begins has the stamp in their hand. */
export function startVote(design: OpenDesign, userId: string): void {
  design.commitInteraction()
  const old = votesOn(design).map(({ id }) => id)
  if (old.length) design.run(removeElements(design.store, design.state.get().pageId, old))
  beginVote(design, userId)
  design.update({ tool: 'stamp', selectedIds: [] })
}

/** What a stamp on a note is while a vote runs: a vote, or taking one back. Nothing outside of notes. */
export function voteWith(
  design: OpenDesign,
  stamp: CanvasElement,
  userId: string,
): CanvasElement | 'full' | 'taken back' {
  const vote = voteOf(design.metadata.get())
  if (!vote || !userId || design.store.find(stamp.parentId ?? '')?.type !== 'sticky') return stamp
  const own = ownVotes(design, vote, userId)
  const [x, y] = [(stamp.x ?? 0) + (stamp.width ?? 0) / 2, (stamp.y ?? 0) + (stamp.height ?? 0) / 2]
  const again = own.find(
    ({ parentId, x: left = 0, y: top = 0, width = 0, height = 0 }) =>
      parentId === stamp.parentId && x >= left && y >= top && x <= left + width && y <= top + height,
  )
  if (again) {
    design.run(removeElements(design.store, design.state.get().pageId, [again.id]))
    return 'taken back'
  }
  if (own.length >= vote.votes) return 'full'
  // In a row at the foot, where they cover no words.
  const onNote = own.filter(({ parentId }) => parentId === stamp.parentId).length
  const { height = 0 } = design.store.find(stamp.parentId ?? '') ?? {}
  const place = { x: 10 + onNote * (voteSize + 4), y: height - voteSize - 8, width: voteSize, height: voteSize }
  return { ...stamp, ...place, voteId: vote.id, voterId: userId }
}
