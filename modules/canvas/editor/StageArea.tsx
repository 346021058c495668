/*
 * Stacks everything that lies over the canvas in one element and receives what is dropped or
 * pasted there. The kind of canvas decides between two stages and between the whiteboard's tools
 * and the usual strips and bar. Dropped files go one of two ways: pictures are inserted where they
 * fall, and other known kinds are imported as pages. Screen positions pass through `view.toWorld`
 * before they are used for placing. Context menu, phone menu and clipboard share the same
 * `actions`, and both menus open the same dialog for saving a selection.
 */
import { type DragEvent, type ReactElement, Suspense, useLayoutEffect, useMemo, useState } from 'react'
import { DropField } from '~/modules/canvas/import/DropField'
import { ImportStatus } from '~/modules/canvas/import/ImportStatus'
import { useExperienceMode } from '~/modules/canvas/experience/useExperienceMode'
import { followBoard } from '~/modules/canvas/stage/board'
import { CanvasStage } from '~/modules/canvas/stage/CanvasStage'
import { FloatingTextToolbar } from '~/modules/canvas/text/FloatingTextToolbar'
import { makeDrawn } from '~/modules/canvas/tools/makeDrawn'
import { useInsertFiles } from '~/modules/canvas/tools/useInsertFiles'
import { importTypeOf } from '~/modules/exchange/services/importing/importTypes'
import { isCarried, putDown } from '~/shared/drawing/panels/carrying'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useObservable, usePart } from '~/shared/editor/observable'
import { ContextMenu } from '~/shared/ui/ContextMenu'
import { useCanvasEditor } from './CanvasEditorContext'
import { RulerUnitSelect } from './RulerUnitSelect'
import { SaveForReuseDialog } from './SaveForReuseDialog'
import type { SelectionActions } from './selectionActions'
import { ToolBar } from './toolbar/ToolBar'
import { useClipboard } from './useClipboard'
import { useFileProblems } from './useFileProblems'
import { useSelectionMenu } from './useSelectionMenu'
import { ZoomControl } from './ZoomControl'
import { FrameStrip } from './pages/FrameStrip'
import { PageStrip } from './pages/PageStrip'
import { PhoneMenu } from './phone/PhoneMenu'

const ColleaguesOnStage = lazyPart(() =>
  import('~/modules/canvas/together/ColleaguesOnStage').then((file) => file.ColleaguesOnStage),
)

const CommentsOnStage = lazyPart(() =>
  import('~/modules/canvas/comments/CommentsOnStage').then((file) => file.CommentsOnStage),
)

const ModeChoice = lazyPart(() => import('~/modules/canvas/experience/ModeChoice').then((file) => file.ModeChoice))

const TextStyleNews = lazyPart(() => import('~/modules/canvas/brand/TextStyleNews').then((file) => file.TextStyleNews))

/**
 * Drawn without a Suspense boundary of its own below, unlike the parts made with `lazyPart`.
 */
const RefinePicture = nextPart(() => import('~/modules/canvas/tools/RefinePicture').then((file) => file.RefinePicture))

const VectorCanvasView = lazyPart(() =>
  import('~/modules/canvas/vector/VectorCanvasView').then((file) => file.VectorCanvasView),
)

const WhiteboardTools = lazyPart(() =>
  import('~/modules/canvas/whiteboard/WhiteboardTools').then((file) => file.WhiteboardTools),
)

type MenuProps = { actions: SelectionActions; saveForReuse: () => void; children: ReactElement }

/** The menu of what is chosen. It is drawn again with each choice, but nothing of the stage in it is. */
function SelectionMenu({ actions, saveForReuse, children }: MenuProps) {
  // The hook is called here and not in `StageArea`, so its updates redraw only this component.
  // `children` is then still the same element, and React passes over it.
  return <ContextMenu entries={useSelectionMenu(actions, saveForReuse)}>{children}</ContextMenu>
}

/** The stage with all that lies on it, and the files that it takes. */
export function StageArea({ actions }: { actions: SelectionActions }) {
  const editor = useCanvasEditor()
  const { design, view } = editor
  const shared = useObservable(editor.together)
  // It also serves as the key of `RefinePicture`, so going from one picture to another starts that
  // part afresh.
  const refiningId = usePart(design.state, (now) => now.refiningId)
  // True once any element on any page carries a `brandKitId`. Guests and read-only designs get
  // false before a single page is looked at.
  const followsStyles = usePart(
    design.store.pages,
    (pages) =>
      !design.isReadOnly && !editor.isGuest && pages.some(({ elements }) => elements.some((one) => one.brandKitId)),
  )
  // Kept as long as the editor object is the same, so that the stage is not handed a new function
  // with every hover.
  const make = useMemo(() => makeDrawn(editor), [editor])
  const [isSaving, setSaving] = useState(false)
  const [isHovered, setHovered] = useState(false)
  const { uploads, insert } = useInsertFiles(editor)
  useFileProblems(uploads)
  // Pasted files carry no position, unlike dropped ones, which are inserted at the pointer.
  useClipboard(actions, (files) => void insert(files))
  const saveForReuse = () => setSaving(true)
  const { needsChoice } = useExperienceMode()
  // What `followBoard` returns is the clean-up, so the following ends when the editor object
  // changes or the stage goes. As a layout effect it begins before the first paint.
  useLayoutEffect(() => followBoard(editor), [editor])

  const drop = (event: DragEvent) => {
    setHovered(false)
    // Something carried from a panel is dealt with first and ends the drop, so it is never looked
    // at as a file.
    if (isCarried(event)) return putDown(event, editor.placeNow(view.toWorld(event.clientX, event.clientY)))
    const files = Array.from(event.dataTransfer.files)
    if (!files.length || design.isReadOnly) return
    // Without this the browser would open the dropped file in place of the editor.
    event.preventDefault()
    // A page without an edge is the only one, to which those of a file can't be added.
    const kindOf = (file: File) => (editor.isEndless ? undefined : importTypeOf(file))
    // An unknown kind counts as placed, and so does every file on an endless page, where `kindOf`
    // gives undefined. If a file of kind 'svg' and one of a kind not listed here are dropped
    // together, the first is inserted and the second goes to `addPages`.
    const isPlaced = (file: File) => ['image', 'svg', undefined].includes(kindOf(file))
    const pictures = files.filter(isPlaced)
    // The whole batch goes in one call with one point, the place of the pointer in the design.
    if (pictures.length > 0) void insert(pictures, view.toWorld(event.clientX, event.clientY))
    // A failed import ends the loop, so the files after it are not tried. The 'image' in the call
    // is there for the types: files without a kind are already taken out by `isPlaced`.
    const addPages = async () => {
      // One after the other, each behind the page that is open then.
      for (const file of files) if (!isPlaced(file)) await editor.onImportFile(kindOf(file) ?? 'image', file)
    }
    // Not waited for, and the pictures above are not either: both ways run side by side.
    void addPages()
  }
  return (
    <SelectionMenu actions={actions} saveForReuse={saveForReuse}>
      <div
        data-stage-area
        className="relative isolate min-w-0 flex-1 bg-stage"
        onDragOver={(event) => {
          // Browsers allow a drop only where the default of the drag is prevented, so a read-only
          // design refuses what is carried from a panel.
          if (isCarried(event) && !design.isReadOnly) event.preventDefault()
          if (!event.dataTransfer.types.includes('Files')) return
          event.preventDefault()
          if (!design.isReadOnly) setHovered(true)
        }}
        onDragLeave={(event) => {
          // Moving onto a child also fires this event. The field stays while the pointer goes to
          // something inside; on leaving the window `relatedTarget` is null, and the field goes.
          const to = event.relatedTarget
          if (!(to instanceof Node && event.currentTarget.contains(to))) setHovered(false)
        }}
        onDrop={drop}
      >
        {editor.isOpenCanvas ? (
          <Suspense>
            <VectorCanvasView view={view} onMake={make} />
          </Suspense>
        ) : (
          <CanvasStage view={view} onMake={make} />
        )}
        {editor.hasAccount && (
          <Suspense>
            <CommentsOnStage />
          </Suspense>
        )}
        {shared && (
          <Suspense>
            <ColleaguesOnStage shared={shared} />
          </Suspense>
        )}
        <RulerUnitSelect />
        <FloatingTextToolbar />
        {editor.isWhiteboard ? (
          <Suspense>
            <WhiteboardTools onPictures={(files) => void insert(files)} />
          </Suspense>
        ) : (
          <>
            {editor.isOpenCanvas ? <FrameStrip /> : <PageStrip />}
            <ToolBar />
          </>
        )}
        <ZoomControl />
        {needsChoice && !editor.isViewerRole && !editor.isWhiteboard && !editor.isGuest && (
          <Suspense>
            <ModeChoice />
          </Suspense>
        )}
        <PhoneMenu actions={actions} saveForReuse={saveForReuse} />
        {followsStyles && (
          <Suspense>
            <TextStyleNews />
          </Suspense>
        )}
        {refiningId && <RefinePicture key={refiningId} id={refiningId} />}
        {isHovered && <DropField />}
        <ImportStatus importing={editor.importing} />
        {isSaving && <SaveForReuseDialog onClose={() => setSaving(false)} />}
      </div>
    </SelectionMenu>
  )
}
