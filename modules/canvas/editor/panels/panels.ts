import { type EditorPanel, inFiles } from '~/shared/editor/frame/editorPanel'

/** Each `<name>.panel.ts` in this folder is a panel of the design editor. */
export const panels = inFiles(import.meta.glob<{ default: EditorPanel }>('./*.panel.ts', { eager: true }))

/** Where there is room, a design opens with it. A presentation is told page by page. */
export const usualPanel = (productMode?: string) => (productMode === 'presentation' ? 'pages' : 'elements')
export const hasRoomForPanel = '(min-width: 1280px)'

/** Asks for the panel that will be open before anything is drawn. */
export function preloadUsualPanel(productMode?: string | null): void {
  const usual = usualPanel(productMode ?? undefined)
  if (matchMedia(hasRoomForPanel).matches) panels.find(({ id }) => id === usual)?.Content.preload()
}
