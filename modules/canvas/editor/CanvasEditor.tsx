import { FileUp, X } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useObservable, usePart } from '~/modules/canvas/document/observable'
import { importable, importTypeOf } from '~/modules/exchange/services/importing/importTypes'
import { chooseFile } from '~/shared/files/chooseFile'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { IconButton } from '~/shared/ui/IconButton'
import { Sheet } from '~/shared/ui/Sheet'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { type CanvasEditor as Editor, CanvasEditorContext } from './CanvasEditorContext'
import { Inspector } from './Inspector'
import { PhoneBar } from './PhoneBar'
import { panels } from './panels/panels'
import { SidebarRail } from './panels/SidebarRail'
import { StageArea } from './StageArea'
import { TopBar } from './TopBar'
import { useInspectorWidth } from './useInspectorWidth'
import { ViewAsSwitch } from './ViewAsSwitch'
import { usePreventBrowserPinchZoom } from './usePreventBrowserPinchZoom'

type Props = {
  editor: Editor
  name: string
  backHref: string | null
  nameEntries: MenuEntry[]
  /** Above all content: what has to be told about the design. */
  banner?: ReactNode
}

/** The whole screen on which a design is arranged. */
export function CanvasEditor({ editor, name, backHref, nameEntries, banner }: Props) {
  const { t } = useTranslation('editor')
  const { design } = editor
  const isWide = useMatchMedia('(min-width: 1024px)')
  const isSpacious = useMatchMedia('(min-width: 1280px)')
  const [isInspecting, setInspecting] = useState(false)
  const { width, startResize } = useInspectorWidth()
  usePreventBrowserPinchZoom()
  const chosen = usePart(design.state, ({ panel }) => panel)
  const { canAddPage } = useObservable(design.permissions)
  const importing: MenuEntry = canAddPage && {
    label: t('import.choose', 'Import pages from a file'),
    icon: FileUp,
    onSelect: () => chooseFile(importable, (file) => void editor.onImportFile(importTypeOf(file) ?? 'image', file)),
  }
  const offered = panels.filter(({ forViewers }) => forViewers || !editor.isViewerRole)
  const first = editor.isViewerRole || !isSpacious ? undefined : 'elements'
  const current = chosen ?? first
  const panel = offered.find(({ id }) => id === current)
  const close = () => editor.setLeftPanelTab('closed')
  const viewAs = design.projectType === 'template' && !editor.isViewerRole && <ViewAsSwitch />
  const title = panel && t(panel.label.key, panel.label.english)
  return (
    <CanvasEditorContext value={editor}>
      <div className="flex h-dvh flex-col bg-frame">
        <TopBar
          name={name}
          backHref={backHref}
          nameEntries={importing ? [importing, 'line', ...nameEntries] : nameEntries}
        />
        <div className="flex min-h-0 flex-1">
          <SidebarRail
            panels={offered}
            current={panel?.id}
            onSelect={(id) => editor.setLeftPanelTab(id === panel?.id ? 'closed' : id)}
            onInspect={() => setInspecting(true)}
          />
          <div className="flex min-w-0 flex-1 flex-col overflow-hidden rounded-t-lg bg-card md:rounded-se-none">
            {banner}
            <div className="relative flex min-h-0 flex-1">
              {panel && isWide && (
                <aside
                  aria-label={title}
                  className="flex w-72 shrink-0 flex-col border-e bg-card max-xl:absolute max-xl:inset-y-0 max-xl:start-0 max-xl:z-sticky max-xl:shadow-md"
                >
                  <div className="flex h-12 shrink-0 items-center ps-4 pe-2">
                    <h2 className="flex-1 text-sm font-semibold">{title}</h2>
                    <IconButton size="sm" icon={X} label={t('panels.close', 'Close panel')} onClick={close} />
                  </div>
                  <panel.Content />
                </aside>
              )}
              <StageArea />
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
                  {viewAs}
                  <Inspector />
                </aside>
              )}
            </div>
          </div>
        </div>
        {!isWide && (
          <>
            <PhoneBar panels={offered} onPanel={editor.setLeftPanelTab} onInspect={() => setInspecting(true)} />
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
                  {viewAs}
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
