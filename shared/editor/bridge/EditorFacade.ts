import type { AppBridge } from './AppBridge'
import { warnUnsupported } from './unsupported'

const zoomStep = 10

/** What surrounds the elements: steps of the work, zoom, pages, what is chosen. */
export class EditorFacade {
  readonly #bridge: AppBridge
  constructor(bridge: AppBridge) {
    this.#bridge = bridge
  }

  call(command: string, subCommand?: string, value?: unknown): void {
    const state = this.#bridge.openDesign
    if (!state) return
    const tell = (action: string, data?: object) => this.#bridge.propagate('editor', action, data)
    switch (command) {
      case 'history':
        if (subCommand !== 'undo' && subCommand !== 'redo') return
        state[subCommand]()
        return tell(`history.${subCommand}`)
      case 'zoom':
        return this.#zoom(subCommand, value)
      case 'page':
        if (subCommand === 'save') {
          state.save()
          return tell('page.save')
        }
        if (subCommand !== 'move_to' || typeof value !== 'string') return
        state.selectPage(value)
        return tell('page.move_to', { pageId: value })
      case 'select':
        if (!subCommand) return
        state.selectElements([subCommand])
        return tell('select', { id: subCommand })
      case 'deselect_all':
        state.selectElements([])
        return tell('deselect_all')
      default:
        return warnUnsupported('editor.call', command, subCommand)
    }
  }

  #zoom(subCommand: string | undefined, value: unknown): void {
    const state = this.#bridge.openDesign
    if (!state) return
    const go = (zoom: number, data?: object) => {
      state.setZoom(zoom)
      this.#bridge.propagate('editor', `zoom.${subCommand}`, data)
    }
    if (subCommand === 'fit') return go(100)
    const way = subCommand === 'in' ? zoomStep : subCommand === 'out' ? -zoomStep : undefined
    const zoom = way === undefined ? value : state.getZoom() + way
    if ((way !== undefined || subCommand === 'set') && typeof zoom === 'number') go(zoom, { zoom })
  }

  get(what: string, subCommand?: string): unknown {
    const state = this.#bridge.openDesign
    if (!state) return null
    switch (what) {
      case 'history':
        return { canUndo: state.canUndo(), canRedo: state.canRedo() }
      case 'page':
        return subCommand === 'current' ? state.getCurrentPageId() : null
      case 'zoom':
        return state.getZoom()
      case 'canvas_size':
        return { width: state.getCanvasWidth(), height: state.getCanvasHeight() }
      default:
        warnUnsupported('editor.get', what, subCommand)
        return null
    }
  }
}
