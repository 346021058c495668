import { Suspense, useEffect } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useObservable, usePart } from '~/shared/editor/observable'
import { whenAtRest } from '~/packages/core/boot/whenAtRest'
import { BoardVote } from './BoardVote'
import { beginWithNote } from './firstNote'
import { showWriting } from './showWriting'
import { trackBoardEvent } from './trackBoardEvent'
import { WhiteboardToolBar } from './WhiteboardToolBar'

const QuickInsert = lazyPart(() => import('./QuickInsert').then((file) => file.QuickInsert))

/** All that lies on the stage of a whiteboard and on no other. */
export function WhiteboardTools({ onPictures }: { onPictures: (files: File[]) => void }) {
  const editor = useCanvasEditor()
  const { design, designId, together } = editor
  const isInserting = usePart(design.state, (now) => now.isInserting)
  const isInCompany = useObservable(together) !== undefined
  useEffect(() => void beginWithNote(editor), [editor])
  // Whoever asks for it goes on typing at once.
  useEffect(() => whenAtRest(QuickInsert.preload, 300), [])
  useEffect(() => showWriting(editor), [editor])
  useEffect(() => {
    if (isInCompany) void trackBoardEvent('collaboration_session_start', { boardId: designId })
  }, [isInCompany, designId])
  return (
    <>
      <BoardVote />
      <WhiteboardToolBar />
      {isInserting && (
        <Suspense>
          <QuickInsert onPictures={onPictures} />
        </Suspense>
      )}
    </>
  )
}
