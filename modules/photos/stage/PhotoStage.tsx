/*
 * Holds the open photo on screen and lets pictures be dropped onto it. PhotoStage renders a canvas
 * for the ground and an empty host, and hands both to mountPainter once they exist; the lines,
 * frames and handles that lie over the photo are separate components that find their state through
 * the editor. A drop is turned into a point of the photo and goes either to putDown, for things
 * carried within the app, or to useTakeFiles, which sorts files into layered ones and plain
 * pictures. Meanwhile shows the thumbnail until something has been drawn.
 */
import { type DragEvent, type ReactNode, Suspense, useEffect, useRef, useState } from 'react'
import { flattenLayers } from '~/modules/photos/model/layerTree'
import { readPicture, type TakenPicture } from '~/modules/photos/pixels/readPicture'
import { usePhotoEditor, usualFont } from '~/modules/photos/screen/photoEditor'
import { toolCursor } from '~/modules/photos/tools/toolLayout'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { isCarried, putDown } from '~/shared/drawing/panels/carrying'
import { stageMark } from '~/shared/editor/frame/goOnAtStage'
import { useStillStage } from '~/shared/editor/frame/useStillStage'
import { useObservable } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { showToast } from '~/shared/ui/showToast'
import { CropOverlay } from '~/modules/photos/crop/CropOverlay'
import { setTextFiles } from '~/modules/photos/text/textFonts'
import { TextWriting } from '~/modules/photos/text/TextWriting'
import { useTextFonts } from '~/shared/fonts/brandFonts'
import { layeredKindOf } from '~/modules/photos/importing/layeredKind'
import { usePhotoImport } from '~/modules/photos/importing/PhotoImport'
import { PatternOutline } from '~/modules/photos/patterns/PatternOutline'
import { PenLines } from '~/modules/photos/pen/PenLines'
import { SelectionLines } from '~/modules/photos/selections/SelectionLines'
import { BrushCursor } from './BrushCursor'
import { ChosenFrame } from './ChosenFrame'
import { GridLines } from './GridLines'
import { EffectHandles } from './EffectHandles'
import { EmptyFields } from './EmptyFields'
import { mountPainter } from './mountPainter'
import { useStageGestures } from './useStageGestures'
import { toPhoto } from './view'

/**
 * The module is named only inside a dynamic import, so it can be fetched apart from the stage. The
 * overlay therefore has to be rendered within a Suspense, as it is below.
 */
const FittingOverlay = lazyPart(() =>
  import('~/modules/photos/fitting/FittingOverlay').then((file) => file.FittingOverlay),
)

const RefineOverlay = lazyPart(() =>
  import('~/modules/photos/refining/RefineOverlay').then((file) => file.RefineOverlay),
)

/** Takes picture files and says which of them the browser can't show. Those that may have layers are asked about. */
export function useTakeFiles() {
  const { t } = useTranslation('photos')
  const { photo, placePictures } = usePhotoEditor()
  const importFiles = usePhotoImport()
  // The two kinds of files go separate ways: the import of layered files is started and not
  // awaited, while plain pictures are read together and placed in one call. Both get the same
  // point, which may be left out.
  return async (all: File[], at?: { x: number; y: number }) => {
    const layered = all.filter(layeredKindOf)
    if (layered.length > 0) void importFiles(layered, at)
    const files = all.filter((file) => !layered.includes(file))
    // A file that can't be read becomes undefined instead of rejecting, so one bad file doesn't
    // lose the others. The results keep the order of the files, which the next line needs to match
    // them by index.
    const read = await Promise.all(files.map((file) => readPicture(file, photo.workspaceId).catch(() => undefined)))
    const failed = files.filter((_, index) => !read[index])
    // One message appears however many files failed, and it names the first: with b.txt and c.txt
    // among five files, only b.txt is named and the other three are still placed.
    if (failed.length > 0)
      showToast({
        kind: 'error',
        title: t('notRead', '{{name}} is not an image that can be opened here', { name: failed[0]?.name ?? '' }),
      })
    const pictures = read.filter((picture): picture is TakenPicture => picture !== undefined)
    placePictures(pictures, at)
  }
}

/** The picture that lists show, until the photo is unpacked. */
function Meanwhile() {
  const { photo, view, drawn } = usePhotoEditor()
  // The thumbnail follows the same view as the drawn photo: at zoom 0.5 a photo 1200 wide takes up
  // 600 pixels, starting at the view's x and y.
  const { zoom, x, y } = useObservable(view)
  const { width, height } = useObservable(photo.content)
  const isDrawn = useObservable(drawn) > 0
  if (isDrawn || !photo.thumbnail) return null
  return (
    <img
      src={resolveMediaSrc(photo.thumbnail)}
      alt=""
      className="pointer-events-none absolute object-cover"
      style={{ left: x, top: y, width: width * zoom, height: height * zoom }}
    />
  )
}

/** The photo itself, with what is chosen in it. What lies over it comes as children. */
export function PhotoStage({ children }: { children: ReactNode }) {
  const { t } = useTranslation('photos')
  const editor = usePhotoEditor()
  const { photo, view, tool, painter, textSettings } = editor
  const stage = useRef<HTMLDivElement>(null)
  const host = useRef<HTMLDivElement>(null)
  const ground = useRef<HTMLCanvasElement>(null)
  const gestures = useStageGestures(editor)
  const takeFiles = useTakeFiles()
  const [isOver, setOver] = useState(false)
  const current = useObservable(tool)
  const cursor = toolCursor(current, false, 0)
  const isRefining = useObservable(editor.refining) !== undefined
  // Before that nobody knows where on the stage the photo will lie.
  const isMeasured = useObservable(editor.room).width > 0
  // Both must hold: a fitting that is still set while another tool is chosen shows no overlay, and
  // SelectionLines comes back.
  const isFitting = useObservable(editor.fitting) !== undefined && current === 'mockup'

  // The refs are filled before effects run, since stage, host and ground are rendered even while
  // the room is unmeasured. What mountPainter returns becomes the effect's cleanup, so another
  // editor gets its own mount after the former one is cleaned up.
  useEffect(
    () =>
      stage.current && host.current && ground.current
        ? mountPainter(editor, stage.current, host.current, ground.current)
        : undefined,
    [editor],
  )

  // The view is read when the shift arrives, not when this was rendered, so shifts that follow
  // quickly add up instead of overwriting each other.
  useStillStage(stage, (x, y) => {
    const now = view.get()
    view.set({ ...now, x: now.x + x, y: now.y + y })
  })

  const { data: fonts } = useTextFonts(photo.workspaceId)
  useEffect(() => {
    if (!fonts) return
    // The font files have to be set before retry below, because that starts drawing anew.
    setTextFiles(fonts.files)
    const { body } = fonts.roles
    const now = textSettings.get()
    // The body font replaces only the usual one, so a font that was already picked stays when the
    // fonts arrive later.
    if (body && now.fontFamily === usualFont) textSettings.set({ ...now, fontFamily: body })
    // Only a photo with text somewhere in its tree, groups included, is worth the new drawing. If
    // no painter is mounted yet there is nothing to repeat.
    if (flattenLayers(photo.content.get().layers).some(({ textData }) => textData)) painter.get()?.retry()
  }, [fonts, painter, photo, textSettings])

  // Pointer positions count from the window, the view from the stage's corner. With the stage's
  // left edge at 200, a pointer at 500 is 300 into the stage, and toPhoto takes it from there to
  // the photo's own measure.
  const placeOf = ({ clientX, clientY }: DragEvent) => {
    const { left = 0, top = 0 } = stage.current?.getBoundingClientRect() ?? {}
    return toPhoto(view.get(), { x: clientX - left, y: clientY - top })
  }
  const drop = (event: DragEvent) => {
    // Without this the browser would open a dropped file itself and leave the page.
    event.preventDefault()
    // A drop isn't followed by a dragleave, so the dashed frame must be taken away here.
    setOver(false)
    if (isCarried(event)) putDown(event, placeOf(event))
    else void takeFiles([...event.dataTransfer.files], placeOf(event))
  }
  // The order gives the stacking: ground first, the photo's host over it, then the overlays.
  // PhotoPainter replaces all children of its host, so nothing rendered by React may be put inside
  // it. The overlays lie within the stage element, so their pointer events bubble up to its
  // gestures unless they are stopped.
  return (
    <div
      className="relative isolate min-w-0 flex-1 overflow-hidden bg-stage"
      onDragOver={(event) => {
        // An element receives a drop only if its dragover is cancelled. The event repeats while
        // the pointer is over the stage, so the frame is set again after a dragleave that merely
        // bubbled up from a child.
        event.preventDefault()
        if (!photo.isReadOnly) setOver(true)
      }}
      onDragLeave={() => setOver(false)}
      onDrop={photo.isReadOnly ? undefined : drop}
    >
      <div
        ref={stage}
        {...stageMark}
        role="application"
        aria-label={t('stage', 'Photo')}
        className="absolute inset-0 touch-none overflow-hidden outline-none select-none"
        style={{ cursor }}
        {...gestures}
      >
        <canvas ref={ground} className="absolute inset-0" />
        <div ref={host} className="pointer-events-none absolute inset-0 overflow-hidden" />
        {isMeasured && (
          <>
            <Meanwhile />
            <EmptyFields />
            <GridLines />
            <ChosenFrame />
            <EffectHandles />
            <TextWriting />
            <CropOverlay />
            <PatternOutline />
            <Suspense>
              {isFitting && <FittingOverlay />}
              {isRefining && <RefineOverlay />}
            </Suspense>
            {!isFitting && !isRefining && <SelectionLines />}
            <PenLines />
            <BrushCursor />
          </>
        )}
      </div>
      {isOver && (
        <div
          className={classes(
            'pointer-events-none absolute inset-2 rounded-lg border-2 border-dashed border-primary bg-primary/5',
          )}
        />
      )}
      {children}
    </div>
  )
}
