import { type PointerEvent, type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useTheme } from '~/packages/core/theme/useTheme'
import type { EditorHelp } from '~/shared/editor/help/editorHelp'
import { useFrameHelp } from '~/shared/editor/help/useFrameHelp'
import { classes } from '~/shared/ui/classes'
import { useImmersion } from '~/shared/ui/useImmersion'
import type { MenuItem } from '~/shared/ui/menuEntries'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { EditorActivityBar } from './EditorActivityBar'
import type { EditorPanel } from './editorPanel'
import { PhoneBar } from './PhoneBar'
import { PhoneSheet } from './PhoneSheet'
import { SidebarRail } from './SidebarRail'
import { PanelContent, SidePanel } from './SidePanel'
import { TopBar, type TopBarProps } from './TopBar'
import { type EditorKey, useEditorKeys } from './useEditorKeys'
import { useInspectorWidth } from './useInspectorWidth'
import { usePinning } from './useIsPinned'

type Props = Omit<TopBarProps, 'help'> & {
  /** What the help of this editor knows, besides its panels. */
  help?: EditorHelp
  /** What has to be told about the document, above all of it. */
  banner?: ReactNode
  /** Below the top bar over the full width: a ribbon, a formula bar. */
  band?: ReactNode
  /** Along the lower edge. */
  statusBar?: ReactNode
  panels: EditorPanel[]
  /** In place of the rail with the panels, on larger screens. */
  rail?: ReactNode
  /** The id of the open panel, which the editor keeps; any other text while none is open. */
  panel?: string
  onPanel: (id: string | undefined) => void
  /** Hears how much of the stage a sheet covers from below, and 0 once it is gone. */
  onCover?: (height: number) => void
  /** What can be set of the chosen part. */
  inspector?: ReactNode
  /** What can be done with the chosen part, where a phone has room for little else than its bar. */
  phoneActs?: MenuItem[]
  /** Besides those for saving, undo and redo. */
  keys?: EditorKey[]
  /** The stage. */
  children: ReactNode
}

/** Opens the panel for which a link or a part of the screen asks. */
function useAskedPanel(
  offered: EditorPanel[],
  openId: string | undefined,
  onPanel: (id: string) => void,
  inspect: () => void,
): void {
  // Parts of the screen that know no editor ask for a panel this way.
  const openPanel = useEffectEvent((event: Event) => {
    const panelId: unknown = event instanceof CustomEvent ? event.detail?.panelId : undefined
    const wanted = offered.find(({ id }) => id === panelId)
    if (wanted) onPanel(wanted.id)
    else if (panelId === 'properties') inspect()
  })
  useEffect(() => {
    window.addEventListener('editor:open-panel', openPanel)
    return () => window.removeEventListener('editor:open-panel', openPanel)
  }, [])

  // A link may name the panel that it is about.
  const openAsked = useEffectEvent(() => {
    const asked = new URLSearchParams(location.search).get('panel')
    const wanted = offered.find(({ id }) => id === asked)
    if (openId === undefined && wanted) onPanel(wanted.id)
  })
  useEffect(() => openAsked(), [])
}

/** The whole screen of an editor, around the stage on which the work lies. */
export function EditorFrame(props: Props) {
  const {
    banner,
    band,
    statusBar,
    panels,
    rail,
    panel: openId,
    onPanel,
    onCover,
    inspector,
    phoneActs,
    keys = [],
    help,
    children,
    ...topBar
  } = props
  const { saving, history } = topBar
  const { t } = useTranslation('editor')
  // Follows the system between light and dark, as the frame of other pages does.
  useTheme()
  useImmersion('editor')
  const isWide = useMatchMedia('(min-width: 1024px)')
  const [isPinned, setPinned] = usePinning()
  const panelSide = useRef<HTMLElement>(null)
  const inspectorSide = useRef<HTMLElement>(null)
  const [isInspecting, setInspecting] = useState(false)
  const { width, startResize } = useInspectorWidth()
  const offered = panels.filter(({ forViewers }) => forViewers || saving)
  // An editor without panels has the whole width.
  const hasRail = Boolean(rail) || panels.length > 0
  const panel = offered.find(({ id }) => id === openId)
  const title = panel && t(panel.label.key, panel.label.english)
  const close = () => onPanel(undefined)
  const helping = useFrameHelp(
    help,
    offered.map(({ id, label }) => ({ name: t(label.key, label.english), open: () => onPanel(id) })),
  )
  const inspect = inspector ? () => setInspecting(true) : undefined
  const stage = useRef<HTMLElement>(null)
  const cover = (height: number) => {
    const below = innerHeight - (stage.current?.getBoundingClientRect().bottom ?? innerHeight)
    onCover?.(Math.max(0, height - below))
  }
  const inspectorWords = t('inspector.label', 'Properties')

  useEditorKeys([
    ...(saving ? [{ keys: '⌘S', run: () => void saving.saveDocument('manual'), isAlways: true }] : []),
    { keys: '⌘Z', run: history.undo },
    { keys: '⌘⇧Z', run: history.redo },
    { keys: '⌘Y', run: history.redo },
    ...keys,
    { keys: ({ key }) => key === '?', run: helping.open },
  ])
  useAskedPanel(offered, openId, onPanel, () => !isWide && setInspecting(true))
  /** What floats over the stage gives way to whoever goes on there. */
  const press = ({ currentTarget, target }: PointerEvent) => {
    if (!panel || isPinned || !isWide || !(target instanceof Node) || !currentTarget.contains(target)) return
    if (!panelSide.current?.contains(target) && !inspectorSide.current?.contains(target)) close()
  }

  return (
    <div className="flex h-[var(--editor-height,calc(100dvh-var(--inset-top,0px)-var(--inset-bottom,0px)))] flex-col bg-frame pt-[var(--page-inset-top)] pb-[var(--page-inset-bottom)]">
      <TopBar {...topBar} nameEntries={[...(topBar.nameEntries ?? []), ...helping.entries]} help={helping.menu} />
      <div className="flex min-h-0 flex-1">
        {hasRail &&
          (rail ?? (
            <SidebarRail
              panels={offered}
              current={panel?.id}
              onSelect={(id) => onPanel(id === panel?.id ? undefined : id)}
              onInspect={inspect}
            />
          ))}
        <main
          ref={stage}
          className={classes(
            'flex min-w-0 flex-1 flex-col overflow-hidden rounded-t-lg bg-card',
            hasRail && 'md:rounded-se-none',
          )}
        >
          {banner}
          {band}
          {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the panel has a button to close it, too */}
          <div className="relative flex min-h-0 flex-1" onPointerDown={press}>
            {panel && title && isWide && (
              <SidePanel
                title={title}
                panel={panel}
                side={panelSide}
                isPinned={isPinned}
                onPin={() => setPinned(!isPinned)}
                onClose={close}
              />
            )}
            {children}
            {inspector && isWide && (
              <aside
                ref={inspectorSide}
                aria-label={inspectorWords}
                style={{ width }}
                className="relative shrink-0 overflow-y-auto border-s"
              >
                {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the width is a comfort of the mouse */}
                <div
                  onPointerDown={startResize}
                  className="absolute inset-y-0 start-0 z-sticky w-1 cursor-col-resize hover:bg-primary/40"
                />
                {/* The upper part stands for all of it. */}
                <span data-tour="editor-properties" className="pointer-events-none absolute inset-x-0 top-0 h-24" />
                {inspector}
              </aside>
            )}
          </div>
          {statusBar}
        </main>
      </div>
      <EditorActivityBar />
      {!isWide && (
        <>
          {(hasRail || inspect) && <PhoneBar panels={offered} onPanel={onPanel} onInspect={inspect} acts={phoneActs} />}
          {panel && title && (
            <PhoneSheet title={title} onClose={close} onCover={cover}>
              <div className="flex max-h-[45dvh] flex-col pt-3">
                <PanelContent title={title} panel={panel} />
              </div>
            </PhoneSheet>
          )}
          {isInspecting && inspector && (
            <PhoneSheet title={inspectorWords} onClose={() => setInspecting(false)} onCover={cover}>
              <div className="max-h-[45dvh] overflow-y-auto">{inspector}</div>
            </PhoneSheet>
          )}
        </>
      )}
    </div>
  )
}
