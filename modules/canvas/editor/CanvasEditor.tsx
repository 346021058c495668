/*
 * Puts the editor in its context and lays out the screen around the stage: panels, menu entries,
 * inspector and dialogs. What is offered follows from the rights of the person, the kind of
 * design, the level of experience and the width of the window. Panel choice, comments, resizing
 * and refining live in the state of the design, so other parts can change them there, while the
 * export and support dialogs are opened by state of this component alone. Panels pass one filter
 * before the frame gets them.
 */
import { Download, FileUp, Frame, MonitorCheck, Scaling } from 'lucide-react'
import { type ReactNode, Suspense, useEffect, useMemo, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useMayAskAi } from '~/modules/canvas/assistant/useMayAskAi'
import { importable, importTypeOf } from '~/modules/exchange/services/importing/importTypes'
import { useExperienceMode } from '~/modules/canvas/experience/useExperienceMode'
import { canvasHelp } from '~/modules/canvas/help/canvasHelp'
import { useDesignFonts } from '~/modules/canvas/text/useDesignFonts'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { text } from '~/packages/core/text'
import { nextPart } from '~/packages/core/boot/promptPart'
import { leadingColors, useBrandSwatches } from '~/shared/brand/brandColors'
import type { AssetSource } from '~/shared/drawing/permissions/designPermissions'
import { EditorFrame } from '~/shared/editor/frame/EditorFrame'
import type { EditorPanel } from '~/shared/editor/frame/editorPanel'
import { useObservable, usePart } from '~/shared/editor/observable'
import { whenAtRest } from '~/packages/core/boot/whenAtRest'
import { chooseFile } from '~/shared/files/chooseFile'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { type CanvasEditor as Editor, CanvasEditorContext, useCanvasEditor } from './CanvasEditorContext'
import { DesignNameContext } from './designName'
import { EditorActions } from './EditorActions'
import { HandingOut } from './HandingOut'
import { Inspector } from './Inspector'
import { listingTermsOf } from './panels/listingData'
import { hasRoomForPanel, panels, usualPanel } from './panels/panels'
import { selectionActions } from './selectionActions'
import { StageArea } from './StageArea'
import { useAskedElement } from './useAskedElement'
import { useCanvasKeys } from './useCanvasKeys'
import { useExport } from './useExport'
import { usePreventBrowserPinchZoom } from './usePreventBrowserPinchZoom'
import { ViewAsSwitch } from './ViewAsSwitch'

/**
 * Mounted inside a Suspense without a fallback, so nothing stands in its place while its code
 * loads.
 */
const FollowSources = lazyPart(() => import('~/modules/canvas/text/FollowSources').then((file) => file.FollowSources))
/**
 * The dialogs are mounted only while their flag is set, so their own state begins afresh each time
 * they open.
 */
const ExportDialog = nextPart(() => import('~/modules/canvas/export/ExportDialog').then((file) => file.ExportDialog))
const ResizeDialog = nextPart(() => import('~/modules/canvas/resize/ResizeDialog').then((file) => file.ResizeDialog))
const DrawingSupport = nextPart(() =>
  import('~/modules/canvas/vector/DrawingSupport').then((file) => file.DrawingSupport),
)
const CommentsSide = lazyPart(() => import('~/modules/canvas/comments/CommentsSide').then((file) => file.CommentsSide))

/** Frames are to an open canvas what pages are to others. */
const withFrames = (panel: EditorPanel): EditorPanel =>
  panel.id === 'pages' ? { ...panel, icon: Frame, label: text('editor:frames.title', 'Frames') } : panel

/** Of those who work with few tools; that of the listing is only there where a design was made for one. */
const quickPanels = ['templates', 'elements', 'text', 'brand', 'stock', 'uploads', 'ai', 'listing']

const sourcesOfUploads: AssetSource[] = ['upload', 'personal', 'workspace']

/** For whoever looks into a colour; the person misses nothing without it. */
const offerColorConsole = () =>
  void import('~/shared/drawing/vectors/colors/colorProfileConsole').then(
    (file) => file.installColorProfileConsole(),
    () => undefined,
  )

type Props = {
  name: string
  backHref: string | null
  /**
   * Stand below the entries for exporting, resizing and importing, and above the one for drawing
   * support.
   */
  nameEntries: MenuEntry[]
  /** Above all content: what has to be told about the design. */
  banner?: ReactNode
}

/** The whole screen on which a design is arranged. */
export function CanvasEditor({ editor, ...props }: Props & { editor: Editor }) {
  return (
    <CanvasEditorContext value={editor}>
      <DesignNameContext value={props.name}>
        <HandingOut name={props.name}>
          <CanvasFrame {...props} />
        </HandingOut>
      </DesignNameContext>
    </CanvasEditorContext>
  )
}

/**
 * A component of its own because useCanvasEditor throws where the context isn't provided further
 * up, and CanvasEditor is what provides it.
 */
function CanvasFrame({ name, backHref, nameEntries, banner }: Props) {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { design, view, isViewerRole, isWhiteboard, isEndless, saveDocument } = editor
  // Below this width the export button leaves the bar, and its entry in the menu of the name takes
  // over.
  const hasRoomForButtons = useMatchMedia('(min-width: 768px)')
  // Only decides whether the usual panel opens by itself; a chosen one shows at any width.
  const isSpacious = useMatchMedia(hasRoomForPanel)
  usePreventBrowserPinchZoom()
  useDesignFonts()
  // Runs once per mount, and what whenAtRest returns serves as the cleanup of the effect.
  useEffect(() => whenAtRest(offerColorConsole, 2000), [])
  // Read from the address on the first render only, so a later change of the address doesn't
  // switch panels.
  const [asked] = useState(() => new URLSearchParams(location.search).get('panel'))
  // The state of the design wins over the address, and an id that no panel has is ignored. Closing
  // stores 'closed' instead of clearing the field, otherwise the asked or usual panel would come
  // straight back.
  const chosen = usePart(design.state, ({ panel }) => panel) ?? panels.find(({ id }) => id === asked)?.id
  const isTalking = usePart(design.state, ({ comments }) => comments !== undefined)
  // Takes away all panels and the inspector at once, whatever the rights say.
  const cannotDraw = usePart(design.state, (now) => now.cannotDraw)
  // On wide screens open comments take the place of the inspector; on narrower ones it stays,
  // unless a picture is being refined.
  const isWide = useMatchMedia('(min-width: 1024px)')
  // Notices name the comment that they are about.
  useEffect(() => {
    const selectedId = new URLSearchParams(location.search).get('comment')
    if (selectedId) design.update({ comments: { selectedId, isAsked: true } })
  }, [design])
  useAskedElement()
  // Not asked for viewers and guests. While there are no swatches, the effect below sets the brand
  // colours of the design to undefined.
  const { data: swatches } = useBrandSwatches(editor.effectiveWorkspaceId, {
    enabled: !isViewerRole && !editor.isGuest,
  })
  useEffect(
    () => design.update({ brandColors: swatches && leadingColors(swatches).map(({ value }) => value) }),
    [design, swatches],
  )
  const { canAddPage, canUse } = useObservable(design.permissions)
  // Reduced to yes or no, as the filter of the panels needs only to know whether there are terms.
  const hasListing = usePart(design.metadata, (metadata) => listingTermsOf(metadata) !== undefined)
  const mayAskAi = useMayAskAi()
  const experience = useExperienceMode()
  // Beginners on a whiteboard still get every panel that the other rules allow.
  const isQuick = experience.isBeginner && !isWhiteboard
  // Opens while nothing is chosen, but not for viewers, on whiteboards or where there is little
  // room.
  const usual = usualPanel(editor.productMode)
  // Each rule can only take a panel away, so passing one doesn't spare it the rest: a beginner's
  // 'stock' is among the quick panels and still needs the right to stock images.
  const isOffered = ({ id, isOfWorkspace }: EditorPanel) => {
    if (cannotDraw) return false
    // What a menu or a link has opened is there for as long.
    if (isQuick && !quickPanels.includes(id) && id !== chosen && id !== usual) return false
    // A whiteboard has one page, which goes on in all directions and never plays.
    if (editor.isWhiteboard && ['pages', 'animate', 'background'].includes(id)) return false
    // Holds for a panel that was asked for in the address too: it is filtered out although its id
    // stays chosen.
    if (['ai', 'translate'].includes(id) && !mayAskAi) return false
    if (id === 'background' && isViewerRole) return false
    if (id === 'listing' && !hasListing) return false
    // An open canvas never plays.
    if (editor.isOpenCanvas && id === 'animate') return false
    // Templates hang on the right to add pages, the same that importing needs.
    if (id === 'templates' && !canAddPage) return false
    if (id === 'colors' && isViewerRole) return false
    if (id === 'stock' && !canUse('stock_image')) return false
    // One permitted source is enough to keep the panel.
    if (id === 'uploads' && !sourcesOfUploads.some(canUse)) return false
    // Whoever is not signed in reads there how to get to it.
    return !isOfWorkspace || !editor.isGuest || (id === 'brand' && !editor.hasAccount)
  }
  // The editor stays the same object while the design is open, so the keys and the stage get the
  // same actions on every render.
  const actions = useMemo(() => selectionActions(editor), [editor])
  // Where this gives nothing, the button, the menu entry and the dialog are all left out;
  // otherwise it is spread into the dialog as props.
  const offered = useExport()
  const [isExporting, setExporting] = useState(false)
  const [isTesting, setTesting] = useState(false)
  // A menu entry may be false, so a failed condition leaves false in the list and the order of the
  // others stays.
  const testing: MenuEntry = editor.isOpenCanvas && {
    label: t('support.title', 'Drawing support'),
    icon: MonitorCheck,
    onSelect: () => setTesting(true),
  }
  // Kept with the design and not here, so whatever holds the design can open the dialog; closing
  // it sets the field back to undefined.
  const isResizing = usePart(design.state, (now) => now.isResizing)
  // Missing for viewers and on endless canvases, which have no size to set. Whoever merely lacks
  // the right to change the size sees it disabled.
  const resizing: MenuEntry = !isViewerRole &&
    !isEndless && {
      label: t('resize.title', 'Resize'),
      icon: Scaling,
      disabled: !editor.designPermissions.canChangeCanvasSize,
      onSelect: () => design.update({ isResizing: true }),
    }
  const exporting: MenuEntry = !!offered && {
    label: t('canvasStyleEditor.export', 'Export'),
    icon: Download,
    onSelect: () => setExporting(true),
  }
  // On phones the properties would lie over the picture that is being refined.
  const isRefining = usePart(design.state, ({ refiningId }) => refiningId !== undefined)
  // Of a whiteboard itself there is nothing to set.
  const hasChosen = usePart(design.state, ({ selectedIds }) => selectedIds.length > 0)
  // Also decides whether a line parts it from the entries that were handed in: without importing,
  // there is none.
  const importing: MenuEntry = canAddPage &&
    !isEndless && {
      label: t('import.choose', 'Import pages from a file'),
      icon: FileUp,
      // A file whose type isn't recognised is handed on as an image. The import runs on without
      // being awaited here.
      onSelect: () => chooseFile(importable, (file) => void editor.onImportFile(importTypeOf(file) ?? 'image', file)),
    }
  return (
    <EditorFrame
      name={name}
      backHref={backHref}
      nameEntries={[
        !hasRoomForButtons && exporting,
        resizing,
        ...(importing ? [importing, 'line' as const, ...nameEntries] : nameEntries),
        'line',
        testing,
      ]}
      saving={isViewerRole ? undefined : { persistence: design.persistence, saveDocument }}
      history={{ names: design.history, undo: () => (view.takeBackPoint ?? design.undo)(), redo: design.redo }}
      actions={
        <EditorActions name={name} onExport={offered && hasRoomForButtons ? () => setExporting(true) : undefined} />
      }
      banner={banner}
      panels={editor.isOpenCanvas ? panels.filter(isOffered).map(withFrames) : panels.filter(isOffered)}
      panel={chosen ?? (isViewerRole || isWhiteboard || !isSpacious ? undefined : usual)}
      onPanel={(id = 'closed') => editor.setLeftPanelTab(id)}
      keys={useCanvasKeys(actions)}
      help={canvasHelp(editor, t, experience)}
      inspector={
        cannotDraw || (isTalking && isWide) || (isWhiteboard && !hasChosen) || (isRefining && !isWide) ? undefined : (
          <>
            {design.projectType === 'template' && !isViewerRole && <ViewAsSwitch />}
            <Inspector />
          </>
        )
      }
    >
      <StageArea actions={actions} />
      {isResizing && <ResizeDialog name={name} onClose={() => design.update({ isResizing: undefined })} />}
      {isTesting && <DrawingSupport onClose={() => setTesting(false)} />}
      {isExporting && offered && <ExportDialog name={name} {...offered} onClose={() => setExporting(false)} />}
      {!isViewerRole && !editor.isGuest && (
        <Suspense>
          <FollowSources editor={editor} />
        </Suspense>
      )}
      {isTalking && (
        <Suspense>
          <CommentsSide />
        </Suspense>
      )}
    </EditorFrame>
  )
}
