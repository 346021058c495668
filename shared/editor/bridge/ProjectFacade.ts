import type { AppBridge } from './AppBridge'
import { warnUnsupported } from './unsupported'

/** The pages of the open design, which applications call its designs. */
export class ProjectFacade {
  readonly #bridge: AppBridge
  constructor(bridge: AppBridge) {
    this.#bridge = bridge
  }

  call(command: string, subCommand?: string, value?: unknown): void {
    const state = this.#bridge.openDesign
    if (!state) return
    const named = typeof value === 'string' ? value : undefined
    const pageId = named ?? state.getCurrentPageId()
    if (command === 'design' && subCommand === 'add') {
      state.addPage(named)
      this.#bridge.propagate('project', 'design.add')
    } else if (command === 'design' && subCommand === 'copy') {
      state.duplicatePage(pageId)
      this.#bridge.propagate('project', 'design.copy', { pageId })
    } else if (command === 'design' && subCommand === 'remove') {
      state.deletePage(pageId)
      this.#bridge.propagate('project', 'design.remove', { pageId })
    } else warnUnsupported('project.call', command, subCommand)
  }

  get(what: string, subCommand?: string): unknown {
    const state = this.#bridge.openDesign
    if (!state) return null
    const [pages, currentPageId] = [state.getPages(), state.getCurrentPageId()]
    if (what === 'designs') {
      return pages.map(({ id, name, width, height }, index) => {
        return { id, name, index, width, height, isCurrent: id === currentPageId }
      })
    }
    if (what === 'info') {
      return { id: state.getDesignId(), name: state.getDesignName(), pageCount: pages.length, currentPageId }
    }
    warnUnsupported('project.get', what, subCommand)
    return null
  }
}
