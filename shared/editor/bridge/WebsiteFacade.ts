import type { Editor } from 'grapesjs'
import { cleanBuiltMarkup } from '~/shared/builder/cleanBuilt'
import type { AppBridge } from './AppBridge'

type Updates = { style?: Record<string, string>; attributes?: Record<string, string>; content?: string }
type ProjectData = Parameters<Editor['loadProjectData']>[0]

/** The page of a website that is being built. */
export class WebsiteFacade {
  readonly #bridge: AppBridge
  constructor(bridge: AppBridge) {
    this.#bridge = bridge
  }
  get #builder(): Editor | null {
    return this.#bridge.openWebsite?._gjsEditor ?? null
  }
  #tell(action: string, data: object): void {
    this.#bridge.propagate('website', action, data)
  }

  get(key?: string): unknown {
    const builder = this.#builder
    if (!builder) return null
    const answers: Record<string, () => unknown> = {
      html: () => builder.getHtml() || '',
      css: () => builder.getCss() || '',
      components: () => builder.getComponents() ?? [],
      selected: () => builder.getSelected() ?? null,
    }
    if (key !== undefined) return Object.hasOwn(answers, key) ? answers[key]?.() : null
    return { html: answers.html?.(), css: answers.css?.(), components: answers.components?.() }
  }

  set(componentId: string, updates: Updates): void {
    const part = this.#builder?.Components.getById(componentId)
    if (!part) return
    if (updates.style) part.setStyle(updates.style)
    if (updates.attributes) part.setAttributes(updates.attributes)
    if (updates.content !== undefined) part.components(cleanBuiltMarkup(updates.content))
    this.#tell('set', { componentId, updates })
  }

  create(blockId: string): void {
    if (!this.#builder) return
    this.#bridge.openWebsite?._addBlock(blockId)
    this.#tell('create', { blockId })
  }

  call(command: string): void {
    const [builder, website] = [this.#builder, this.#bridge.openWebsite]
    if (!builder || !website) return
    if (command === 'undo' || command === 'redo') website._history[command]()
    else if (command === 'preview' || command === 'fullscreen') builder.runCommand(command)
    else if (command === 'save') void website._save()
    else console.warn('[WebsiteFacade] Unsupported command:', command)
    this.#tell('call', { command })
  }

  addImage(url: string, alt = 'Image'): void {
    const builder = this.#builder
    if (!builder) return
    const style = { 'max-width': '100%', height: 'auto' }
    builder.addComponents({ type: 'image', attributes: { src: url, alt }, style })
    this.#tell('addImage', { url, alt })
  }

  getProjectData(): unknown {
    return this.#builder?.getProjectData() ?? null
  }

  loadProjectData(data: ProjectData): void {
    this.#builder?.loadProjectData(data)
  }

  async save(): Promise<void> {
    await this.#bridge.openWebsite?._save()
  }
}
