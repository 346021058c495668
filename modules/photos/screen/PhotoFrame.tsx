/*
 * Lays out the photo editor: menus, panels, tool rail, inspector, stage and comments, shown
 * according to the width of the window, the rights of the person and whether the photo is stored.
 * One panel can be open at a time, and it is tied to the current tool and to refining. The state
 * keeps the panel last asked for; whether it still shows is worked out on each render, so a change
 * of tool from elsewhere hides it without an effect.
 */
import { FileInput } from 'lucide-react'
import { type ReactNode, Suspense, useState } from 'react'
import { asProjectKind } from '~/shared/editor/projects/projectKinds'
import { ShareButton } from '~/modules/create/services/projects/ShareButton'
import { usePhotoExport } from '~/modules/photos/export/usePhotoExport'
import { layeredTypes } from '~/modules/photos/importing/layeredKind'
import { usePhotoImport } from '~/modules/photos/importing/PhotoImport'
import { photoHelp } from '~/modules/photos/help/photoHelp'
import { PhotoInspector } from '~/modules/photos/inspector/PhotoInspector'
import {
  columnPanels,
  phoneMore,
  phoneTools,
  photoPanels,
  propertiesPanel,
  refinePanel,
} from '~/modules/photos/panels/photoPanels'
import { firstRefining } from '~/modules/photos/refining/refining'
import { PhotoStage } from '~/modules/photos/stage/PhotoStage'
import { StageBars } from '~/modules/photos/stage/StageBars'
import { ToolRail } from '~/modules/photos/tools/ToolRail'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Design } from '~/shared/drawing/stored/design'
import { EditorFrame } from '~/shared/editor/frame/EditorFrame'
import { useObservable } from '~/shared/editor/observable'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { chooseFiles } from '~/shared/files/chooseFile'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { usePhotoEditor } from './photoEditor'
import { usePastedPictures, usePhotoKeys } from './usePhotoKeys'

/**
 * The three parts below come from one module, which is loaded when the first of them is rendered
 * and then shared.
 */
const commentsFile = () => import('~/modules/photos/comments/PhotoComments')
const CommentsButton = lazyPart(() => commentsFile().then((file) => file.CommentsButton))
const CommentsOnPhoto = lazyPart(() => commentsFile().then((file) => file.CommentsOnPhoto))
const CommentsSide = lazyPart(() => commentsFile().then((file) => file.CommentsSide))
const SpeedPanel = lazyPart(() => import('~/modules/photos/help/SpeedPanel').then((file) => file.SpeedPanel))

type Props = {
  project: Design
  name: string
  backHref: string
  nameEntries: MenuEntry[]
  isGuest: boolean
  banner: ReactNode
}

export function PhotoFrame({ project, name, nameEntries, isGuest, ...frame }: Props) {
  const { t } = useTranslation('photos')
  const { photo, tool, fitting, refining, selection, keepInSight } = usePhotoEditor()
  const [{ openPanel, heldThen }, setPanel] = useState<{ openPanel?: string; heldThen?: string }>({})
  const [isShowingSpeed, showSpeed] = useState(false)
  const isWide = useMatchMedia('(min-width: 1024px)')
  const isStored = useObservable(photo.isStored)
  // On phones they stand behind the name.
  const hasRoom = useMatchMedia('(min-width: 48rem)')
  const current = useObservable(tool)
  // The sheet of the crop goes with its tool.
  const isLeft = openPanel === 'crop' && current !== 'crop'
  // A sheet that offers tools goes as soon as one is chosen.
  const offersTools = openPanel === 'painting' || openPanel === 'selecting' || openPanel === 'more'
  // Compares the tool held when the sheet was opened with the current one: opened with `move` in
  // hand, the sheet hides as soon as another tool is set.
  const isChosen = offersTools && heldThen !== current
  // Refining can also end from outside, as when the selection is dropped, and the sheet then goes
  // with it.
  const isRefined = useObservable(refining) === undefined && openPanel === 'refine'
  const panel = isLeft || isChosen || isRefined ? undefined : openPanel
  const showPanel = (id: string | undefined) => {
    const isTool = id === 'crop' || id === 'shape' || id === 'mask'
    // Asking for the tool that is already in hand puts it away and returns to `move`.
    if (isTool) tool.set(current === id ? 'move' : id)
    else if (current === 'crop') tool.set('move')
    refining.set(id === 'refine' ? firstRefining : undefined)
    // What was begun there goes on.
    if (id === 'mockup' && fitting.get()) tool.set(id)
    // Shape and mask are tools without a sheet, so choosing one closes whatever is open.
    const next = id === 'shape' || id === 'mask' ? undefined : id
    // The tool is read after the changes above and not taken from `current`, which still holds the
    // value of the last render. Opening `painting` while cropping sets `move`; with `crop`
    // remembered instead, a tool would seem to have been chosen and the sheet would hide at once.
    setPanel({ openPanel: next, heldThen: tool.get() })
  }
  const hasSelection = useObservable(selection) !== undefined
  // The order here is the order handed to the frame. In a window 800 pixels wide, with the usual
  // font size of 16, there is room but no wide layout: the column panels come first, then the
  // properties, then the photo panels, and a selection puts refining before them all.
  const panels = [
    ...(hasSelection ? [refinePanel] : []),
    ...(isWide ? [] : columnPanels),
    ...(hasRoom ? [] : phoneTools),
    ...(hasRoom && !isWide ? [propertiesPanel] : []),
    ...photoPanels,
    ...(hasRoom ? [] : [phoneMore]),
  ]
  const exporting = usePhotoExport({ id: project.id, name }, hasRoom)
  // A right that is not stated counts as given; an explicit false takes away the menu entries, the
  // button and the sheet.
  const canExport = project.can_export !== false
  const importFiles = usePhotoImport()
  const importEntry = {
    label: t('import.action', 'Import'),
    icon: FileInput,
    onSelect: () => chooseFiles(layeredTypes, (files) => void importFiles(files)),
  }
  const keys = usePhotoKeys()
  usePastedPictures()
  const { isReadOnly, session, history } = photo
  return (
    <EditorFrame
      {...frame}
      name={name}
      nameEntries={[
        ...nameEntries,
        ...(isReadOnly ? [] : ['line' as const, importEntry]),
        ...(canExport ? exporting.entries : []),
      ]}
      saving={isReadOnly ? undefined : session}
      history={history}
      panels={panels}
      rail={isReadOnly ? undefined : <ToolRail panel={panel} onPanel={showPanel} />}
      panel={panel}
      onPanel={showPanel}
      onCover={keepInSight}
      keys={keys}
      help={photoHelp(t, {
        // Templates and images open as panels; other ids are set as tools.
        open: (id) => (id === 'templates' || id === 'images' ? showPanel(id) : tool.set(id)),
        showSpeed: () => showSpeed(true),
      })}
      inspector={<PhotoInspector />}
      actions={
        <>
          <Suspense fallback={<span className="size-8" />}>{isStored && <CommentsButton />}</Suspense>
          {canExport && exporting.button}
          {isStored && !isReadOnly && !isGuest && (
            <ShareButton project={{ ...project, name, kind: asProjectKind('photo') }} saving={session} />
          )}
        </>
      }
    >
      <PhotoStage>
        <StageBars />
        <Suspense>{isStored && <CommentsOnPhoto />}</Suspense>
        <Suspense>{isShowingSpeed && <SpeedPanel onClose={() => showSpeed(false)} />}</Suspense>
      </PhotoStage>
      <Suspense>{isStored && <CommentsSide />}</Suspense>
      {canExport && exporting.sheet}
    </EditorFrame>
  )
}
