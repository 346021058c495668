import type { StageView } from '~/modules/canvas/stage/stageView'
import { useUserId } from '~/packages/core/identity/useUserId'
import { boxStyleOf } from '~/shared/drawing/elements/boxStyleOf'
import { StampDrawing } from '~/shared/drawing/elements/board/StampDrawing'
import { VoteCount } from '~/shared/drawing/elements/board/VoteCount'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { usePart } from '~/shared/editor/observable'
import { useVote } from './session'

/** A vote shows to whoever gave it, as long as it can be taken back. All others read the count. */
export function OwnVote({ view, element }: { view: StageView; element: CanvasElement }) {
  const userId = useUserId()
  const vote = useVote(view.design)
  if (element.voterId !== userId || element.voteId !== vote?.id) return null
  return (
    <div data-element-id={element.id} style={boxStyleOf(element)}>
      <StampDrawing element={element} />
    </div>
  )
}

/** While a vote runs nothing else is counted, such as older votes that came back by undo. */
export function NoteVotes({ view, pageId, id }: { view: StageView; pageId: string; id: string }) {
  const { store } = view.design
  const running = useVote(view.design)?.id
  const given = () => store.members(pageId, id).filter(({ voteId }) => voteId && (!running || voteId === running))
  const votes = usePart(store.pages, () => given().length)
  return votes > 0 && <VoteCount members={given()} />
}
