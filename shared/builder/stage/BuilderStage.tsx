import type { Editor, EditorConfig } from 'grapesjs'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { fontStylesheet } from '~/packages/core/documents/webFonts'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { BuilderSide } from '~/shared/builder/pages/openPages'
import { startBuilder } from '~/shared/builder/startBuilder'
import { stageMark } from '~/shared/editor/frame/goOnAtStage'
import { useObservable, usePart } from '~/shared/editor/observable'
import { ErrorState } from '~/shared/ui/ErrorState'
import { loadFontStylesheet } from '~/shared/fonts/fontLoading'
import { offerWorkspaceFonts } from '~/shared/fonts/workspaceFonts'
import { type PreviewDevice, previewDevices } from '~/shared/ui/DeviceToolbar'
import { Skeleton } from '~/shared/ui/Skeleton'
import { type BuilderView, deviceMedia, zoomBounds } from './builderView'
import { followWheel } from './followWheel'
import { placeToolbar } from './placeToolbar'
import { type TextAction, textActions } from './textActions'
import { useToolbar } from './toolbar'
import { writeByTap } from './writeByTap'

type Props = {
  pages: BuilderSide
  view: BuilderView
  /** How wide the page is on each device, where that differs from a website. */
  widths?: Partial<Record<PreviewDevice, number>>
  /** What a builder of this kind knows besides: kinds of parts, and how text is written. */
  plugins?: EditorConfig['plugins']
  /** Styles stand in the parts themselves, as mail programs need it. */
  isInline?: boolean
  /** Saves the chosen part as a block. */
  onKeep?: () => void
  /** Told of every document that shows a page, so that its typefaces can be loaded there. */
  onDocument?: (page: Document) => void
}

/** Nothing runs in a page that is being built, whoever wrote it. */
const frameContent = `<!doctype html><html><head><meta http-equiv="Content-Security-Policy" content="script-src 'none'; object-src 'none'"></head><body></body></html>`

const frameStyle = `body{margin:0;background:#fff}*{scrollbar-width:thin}
html body .gjs-selected{outline:calc(1.5px/var(--stage-zoom,1)) solid #2742db!important;outline-offset:calc(-1.5px/var(--stage-zoom,1))!important}
html body .gjs-selected-parent{outline:none!important}
iframe,video{pointer-events:none}:lang(ko){word-break:keep-all}:lang(ja) :is(h1,h2,h3){word-break:auto-phrase}`

/** What no words are typed in, so that a space moves the page there. Links and buttons take them while somebody writes. */
const notTextable = ['button', 'a']
  .map((name) => `${name}:not([contenteditable="true"])`)
  .concat('input[type=checkbox]', 'input[type=radio]')

const settingsOf = (plugins: EditorConfig['plugins'], actions: TextAction[]): EditorConfig => ({
  plugins,
  richTextEditor: { actions: actions as [] },
  canvas: { frameStyle, frameContent, notTextable },
  deviceManager: {
    default: 'desktop',
    devices: previewDevices.map(({ id, width }) => ({
      id,
      name: id === 'mobile' ? 'Mobile' : id,
      width: `${width}px`,
      widthMedia: /\d+px/.exec(deviceMedia[id])?.[0] ?? '',
    })),
  },
  selectorManager: { componentFirst: true, custom: true },
  styleManager: { custom: true },
  traitManager: { custom: true },
  layerManager: { custom: true },
  blockManager: { custom: true },
  assetManager: { custom: { open: () => undefined, close: () => undefined } },
  undoManager: { trackSelection: false, maximumStackLength: 2000 },
  showOffsets: false,
  showDevices: false,
})

/** Around the page, in pixels. */
const edge = 24

/** The page that is being built, as wide as the device shows it and scaled into the room there is. */
export function BuilderStage({ pages, view, widths, plugins, isInline = false, onKeep, onDocument }: Props) {
  const { t } = useTranslation('builder')
  const box = useRef<HTMLDivElement>(null)
  const stage = useRef<HTMLDivElement>(null)
  const [state, setState] = useState<'loading' | 'ready' | 'failed'>('loading')
  const [attempt, setAttempt] = useState(0)
  const [room, setRoom] = useState({ width: 0, height: 0 })
  const device = useObservable(view.device)
  const zoom = useObservable(view.zoom)
  const builder = useObservable(pages.builder)
  const isIdle = usePart(pages.selected, (part) => part === undefined)
  const width = widths?.[device] ?? previewDevices.find(({ id }) => id === device)?.width ?? 1280
  const fitting = Math.min(100, ((room.width - 2 * edge) / width) * 100)
  const shown = Math.min(zoomBounds.most, Math.max(zoomBounds.least, zoom ?? Math.floor(fitting)))
  const scale = shown / 100

  const start = useEffectEvent(async (isGone: () => boolean): Promise<(() => void) | undefined> => {
    const made = await startBuilder(
      () => (isGone() ? null : stage.current),
      () => ({
        ...settingsOf(plugins, textActions(t)),
        avoidInlineStyle: !isInline,
        // It shows no other words of its own.
        i18n: { detectLocale: false, messagesAdd: { en: { canvas: { frameTitle: t('page', 'Page') } } } },
      }),
    )
    if (!made) return undefined
    followWheel(made)
    placeToolbar(made)
    // One bar at a time: that for letters stands in the place of the other one.
    const dress = (isWriting: boolean) => box.current?.toggleAttribute('data-writing', isWriting)
    made.on('rte:enable', () => dress(true))
    made.on('rte:disable', () => dress(false))
    made.on('canvas:frame:load:body', ({ window: frame }: { window?: Window }) => {
      const page = frame?.document
      // Lines end as they do once it is published.
      if (page) page.documentElement.lang = document.documentElement.lang
      if (page) {
        void loadFontStylesheet(fontStylesheet('Manrope'), page)
        void offerWorkspaceFonts(page)
        onDocument?.(page)
      }
      if (page) writeByTap(made, page)
      // What floats over the stage closes by a press there, and hears nothing of one within a page of its own.
      const press = () => box.current?.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }))
      page?.addEventListener('pointerdown', press)
      page?.documentElement.style.setProperty('--stage-zoom', String(view.shownZoom.get() / 100))
    })
    await new Promise<void>((resolve) => made.onReady(() => resolve()))
    if (isGone()) {
      made.destroy()
      return undefined
    }
    // The editor has keys of its own, whose undo knows of more than the builder does.
    made.Keymaps.removeAll()
    const leave = pages.attach(made)
    return () => {
      leave()
      made.destroy()
    }
  })
  useEffect(() => {
    let isGone = false
    const started = start(() => isGone)
    started.then(
      (leave) => leave && setState('ready'),
      (error: unknown) => {
        console.error('The page builder could not be started:', error)
        if (!isGone) setState('failed')
      },
    )
    return () => {
      isGone = true
      void started.then(
        (leave) => leave?.(),
        () => undefined,
      )
    }
  }, [attempt])

  useEffect(() => {
    if (!box.current) return undefined
    const observer = new ResizeObserver(([entry]) => {
      if (entry) setRoom({ width: entry.contentRect.width, height: entry.contentRect.height })
    })
    observer.observe(box.current)
    return () => observer.disconnect()
  }, [])

  useEffect(() => {
    view.shownZoom.set(shown)
    if (builder && room.height > 0) place(builder, device, width, (room.height - edge) / scale, shown)
  }, [view, builder, device, width, scale, shown, room.height])

  useToolbar(builder, onKeep)

  return (
    <div
      ref={box}
      {...stageMark}
      data-idle={isIdle || undefined}
      className="built-stage relative isolate min-w-0 flex-1 overflow-x-auto overflow-y-hidden bg-stage outline-none"
    >
      {/* Wider than the room where the page is enlarged. */}
      <div ref={stage} className="h-full" style={{ minWidth: Math.ceil(width * scale) + 2 * edge }} key={attempt} />
      {state === 'loading' && (
        <div className="absolute inset-x-0 top-0 mx-auto mt-6 max-w-3xl rounded-t-lg bg-card">
          <Skeleton rows={8} />
        </div>
      )}
      {state === 'failed' && (
        <div className="absolute inset-0 flex items-center justify-center bg-card">
          <ErrorState
            title={t('notStarted', 'The page builder could not be loaded')}
            text={t('notStartedText', 'Your pages are safe. Check your connection and try again.')}
            onRetry={() => {
              setState('loading')
              setAttempt(attempt + 1)
            }}
          />
        </div>
      )}
    </div>
  )
}

function place(builder: Editor, device: PreviewDevice, width: number, height: number, zoom: number): void {
  const known = builder.Devices.get(device)
  known?.set({ width: `${width}px`, height: `${Math.floor(height)}px` })
  if (builder.getDevice() !== device) builder.setDevice(device)
  builder.Canvas.setZoom(zoom)
  builder.Canvas.getDocument()?.documentElement.style.setProperty('--stage-zoom', String(zoom / 100))
  builder.refresh()
}
