/*
 * Lays out the editor screen and shares the open editor with everything below through a context.
 * One choice of panel drives both layouts: from 1024 pixels the panel and the inspector stand
 * beside the stage, below that they open as sheets from the bottom bar. What the person may do
 * decides which panels are offered and whether the menu has an import entry.
 */
import { FileUp, X } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useImportPages } from '~/modules/create/canvas/import/useImportPages'
import { importable } from '~/modules/create/designs/importing/importTypes'
import { chooseFile } from '~/shared/files/chooseFile'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { IconButton } from '~/shared/ui/IconButton'
import { Sheet } from '~/shared/ui/Sheet'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { type CanvasEditor as Editor, CanvasEditorContext } from './CanvasEditorContext'
import { Inspector } from './Inspector'
import { PhoneBar } from './PhoneBar'
import { panels, type PanelId } from './panels/panels'
import { SidebarRail } from './panels/SidebarRail'
import { StageArea } from './StageArea'
import { TopBar } from './TopBar'
import { useInspectorWidth } from './useInspectorWidth'
import { usePreventBrowserPinchZoom } from './usePreventBrowserPinchZoom'

type Props = {
  editor: Editor
  name: string
  backHref: string
  nameEntries: MenuEntry[]
  /** Above all content: what has to be told about the design. */
  banner?: ReactNode
  /** What other features add to the top bar. */
  topBarEnd?: ReactNode
}

/** The whole screen on which a design is arranged. */
export function CanvasEditor({ editor, name, backHref, nameEntries, banner, topBarEnd }: Props) {
  const { t } = useTranslation('editor')
  const isWide = useMatchMedia('(min-width: 1024px)')
  // Undefined means that nobody has chosen yet, so the default of the layout applies. 'closed' is
  // a choice of its own; without it, closing a panel on a wide screen would bring the default
  // straight back.
  const [chosen, setChosen] = useState<PanelId | 'closed'>()
  // Counts on narrow screens only; on wide ones the inspector is there whatever this says.
  const [isInspecting, setInspecting] = useState(false)
  const { width, startResize } = useInspectorWidth()
  usePreventBrowserPinchZoom()
  // The same `importPages` serves the menu entry and the stage, and `reading` tells the stage how
  // the import stands.
  const { importPages, reading } = useImportPages(editor)
  // False for those who may not add pages. The top bar then gets the name entries alone, without
  // the dividing line.
  const importing: MenuEntry = editor.designPermissions.canAddPage && {
    label: t('import.choose', 'Import pages from a file'),
    icon: FileUp,
    // The file dialog opens only on selection; the chosen file goes to `importPages`.
    onSelect: () => chooseFile(importable, importPages),
  }
  // Viewers get just the panels marked `forViewers`. The rail, the phone bar and the lookup of the
  // open panel all work from this list.
  const offered = panels.filter(({ forViewers }) => forViewers || !editor.isViewerRole)
  const first = editor.isViewerRole ? undefined : 'elements'
  // On a wide screen an editor starts with 'elements' open and a viewer with nothing. On a narrow
  // one nothing opens unasked, as a sheet would cover the stage. Once something is chosen, it
  // holds across a change of width.
  const current = chosen ?? (isWide ? first : undefined)
  // Looked up among the offered panels, so 'closed' finds nothing, and neither does a panel that
  // this person is not offered. Both leave `panel` undefined, and no panel is drawn.
  const panel = offered.find(({ id }) => id === current)
  const close = () => setChosen('closed')
  const title = panel && t(panel.label.key, panel.label.english)
  return (
    <CanvasEditorContext value={editor}>
      <div className="flex h-dvh flex-col bg-frame">
        <TopBar
          name={name}
          backHref={backHref}
          nameEntries={importing ? [importing, 'line', ...nameEntries] : nameEntries}
        >
          {topBarEnd}
        </TopBar>
        <div className="flex min-h-0 flex-1">
          <SidebarRail
            panels={offered}
            current={panel?.id}
            onSelect={(id) => setChosen(id === panel?.id ? 'closed' : id)}
          />
          <div className="flex min-w-0 flex-1 flex-col overflow-hidden rounded-t-lg bg-card md:rounded-se-none">
            {banner}
            <div className="flex min-h-0 flex-1">
              {panel && isWide && (
                <aside aria-label={title} className="flex w-72 shrink-0 flex-col border-e">
                  <div className="flex h-12 shrink-0 items-center ps-4 pe-2">
                    <h2 className="flex-1 text-sm font-semibold">{title}</h2>
                    <IconButton size="sm" icon={X} label={t('panels.close', 'Close panel')} onClick={close} />
                  </div>
                  <panel.Content />
                </aside>
              )}
              <StageArea onImport={importPages} reading={reading} />
              {isWide && (
                <aside
                  aria-label={t('inspector.label', 'Properties')}
                  style={{ width }}
                  className="relative shrink-0 overflow-y-auto border-s"
                >
                  {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the width is a comfort of the mouse */}
                  <div
                    onPointerDown={startResize}
                    className="absolute inset-y-0 start-0 z-sticky w-1 cursor-col-resize hover:bg-primary/40"
                  />
                  <Inspector />
                </aside>
              )}
            </div>
          </div>
        </div>
        {!isWide && (
          <>
            <PhoneBar panels={offered} onPanel={setChosen} onInspect={() => setInspecting(true)} />
            {panel && title && (
              <Sheet side="bottom" isModal={false} title={title} onClose={close}>
                <div className="flex max-h-[45dvh] flex-col pt-3">
                  <panel.Content />
                </div>
              </Sheet>
            )}
            {isInspecting && (
              <Sheet
                side="bottom"
                isModal={false}
                title={t('inspector.label', 'Properties')}
                onClose={() => setInspecting(false)}
              >
                <div className="max-h-[45dvh] overflow-y-auto">
                  <Inspector />
                </div>
              </Sheet>
            )}
          </>
        )}
      </div>
    </CanvasEditorContext>
  )
}
