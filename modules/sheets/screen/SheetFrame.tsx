/*
 * Lays out the editor around the grid: bars, menus, sharing, search, dialogs and the panel at the
 * side. It takes the book and the shared observables from the context, and only name, link, menu
 * entries and banner from its caller. Two separate widths decide the layout, one for phones and
 * one for where the side panel goes. What a reader or a guest may not do is left out here.
 */
import type { ReactNode } from 'react'
import { ShareButton } from '~/modules/create/services/projects/ShareButton'
import { FormulaBar } from '~/modules/sheets/editing/FormulaBar'
import { ExportButton } from '~/modules/sheets/export/ExportButton'
import { FileDropZone } from '~/modules/sheets/files/FileDropZone'
import { FindBar } from '~/modules/sheets/find/FindBar'
import { Grid } from '~/modules/sheets/grid/Grid'
import { PhoneTools } from '~/modules/sheets/phone/PhoneTools'
import { SidePanel, useSidePanel } from '~/modules/sheets/side/SidePanel'
import { Figures } from '~/modules/sheets/tabs/Figures'
import { SheetTabs } from '~/modules/sheets/tabs/SheetTabs'
import { Toolbar } from '~/modules/sheets/toolbar/Toolbar'
import { EditorFrame } from '~/shared/editor/frame/EditorFrame'
import { ZoomControl } from '~/shared/editor/frame/ZoomControl'
import { useObservable } from '~/shared/editor/observable'
import { Colleagues } from '~/shared/editor/together/Colleagues'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { filledRoom, useVisibleRoom } from '~/shared/ui/useVisibleRoom'
import { SheetDialogs } from './SheetDialogs'
import { useSheetEditor } from './SheetEditorContext'
import { useFileEntries } from './useFileEntries'

/**
 * Stands outside the component, so it is the same object on every render, and the articles are
 * only imported when `articles` is called.
 */
const help = { articles: () => import('~/modules/sheets/helpArticles').then((file) => file.helpArticles) }

type Props = { name: string; backHref: string | null; nameEntries: MenuEntry[]; banner: ReactNode }

/**
 * Listens to the zoom by itself, so that a zoom step redraws this foot and not the whole frame.
 */
function Foot() {
  const { zoom } = useSheetEditor()
  const percent = useObservable(zoom)
  return (
    <footer className="flex h-9 shrink-0 items-stretch border-t bg-background">
      <SheetTabs />
      <Figures />
      <span className="flex items-center border-s px-2 text-xs text-muted-foreground">
        <ZoomControl zoom={percent} onZoomChange={zoom.set} />
      </span>
    </footer>
  )
}

/** The screen on which a workbook is edited. On phones the formula and the tools stand at the foot, above the keyboard. */
export function SheetFrame({ name, banner, nameEntries, ...topBar }: Props) {
  const { project, book, search, isGuest } = useSheetEditor()
  const shared = useObservable(book.shared)
  // Ends just below 48rem, so a window of exactly 48rem already gets the large layout.
  const isPhone = useMatchMedia('(max-width: 47.99rem)')
  const room = useVisibleRoom()
  const fileEntries = useFileEntries()
  // Independent of the phone limit, which leaves a middle range. With the usual 16px per rem, a
  // window of 900px has the toolbar above the cells, but its side panel comes up from below.
  const isWide = useMatchMedia('(min-width: 1024px)')
  const sidePanel = useSidePanel()
  const { isReadOnly, session } = book
  // Without the right to write there is no saving state, no toolbar and no share button; guests
  // who may write miss only the share button of these. Export disappears only if `can_export` is
  // exactly false, so a project without that value can be exported. Pressing ⌘F again keeps a
  // running search, with its text and hits, because a new one is made only where none exists. The
  // side panel is drawn in one of two places, as inspector on wide windows and over the cells
  // otherwise.
  const frame = (
    <EditorFrame
      {...topBar}
      name={name}
      nameEntries={[...nameEntries, ...fileEntries]}
      saving={isReadOnly ? undefined : session}
      history={book.history}
      banner={banner}
      band={
        !isPhone && (
          <>
            {!isReadOnly && <Toolbar />}
            <FormulaBar />
          </>
        )
      }
      statusBar={
        isPhone ? (
          <>
            <FormulaBar />
            <PhoneTools />
          </>
        ) : (
          <Foot />
        )
      }
      actions={
        <>
          {shared && <Colleagues shared={shared} />}
          {project.can_export !== false && <ExportButton />}
          {!isReadOnly && !isGuest && <ShareButton project={{ ...project, name, kind: 'sheet' }} saving={session} />}
        </>
      }
      inspector={sidePanel && isWide ? <SidePanel {...sidePanel} isWide /> : undefined}
      help={help}
      panels={[]}
      onPanel={() => undefined}
      keys={[
        { keys: '⌘F', run: () => search.set(search.get() ?? { wanted: '', hits: [], current: 0 }), isAlways: true },
      ]}
    >
      <FileDropZone>
        <Grid />
      </FileDropZone>
      <FindBar />
      <SheetDialogs name={name} />
      {sidePanel && !isWide && <SidePanel {...sidePanel} isWide={false} />}
    </EditorFrame>
  )
  // On phones the frame is fixed to the measured visible room, and the editor height becomes that
  // of this box, so that the bars at the foot stay within it.
  if (!isPhone) return frame
  return (
    <div className="fixed inset-x-0 overflow-hidden [--editor-height:100%]" style={filledRoom(room)}>
      {frame}
    </div>
  )
}
