import type { Editor, EditorConfig } from 'grapesjs'
import 'grapesjs/dist/css/grapes.min.css'
import './builder.css'

/** What every builder here begins with: none of its own panels, nothing stored by itself, nobody told of its use. */
const common: EditorConfig = {
  height: '100%',
  width: 'auto',
  telemetry: false,
  cssIcons: '',
  storageManager: false,
  panels: { defaults: [] },
}

/** Loads the builder, which weighs more than the page around it, and starts it. Nothing once the page was left meanwhile. */
export async function startBuilder(
  container: () => HTMLElement | null,
  config: () => EditorConfig,
): Promise<Editor | undefined> {
  const { default: grapesjs } = await import('grapesjs')
  const element = container()
  return element ? grapesjs.init({ ...common, ...config(), container: element }) : undefined
}
