import type { CanvasElement, ElementPatch, ElementType } from '~/shared/drawing/page/element'
import type { AppBridge } from './AppBridge'
import type { DesignState } from './bridgeState'
import { warnUnsupported } from './unsupported'

type OnSelection = (state: DesignState, ids: string[]) => void

const each =
  (work: (state: DesignState, id: string) => void): OnSelection =>
  (state, ids) => {
    for (const id of ids) work(state, id)
  }

const commands: Record<string, OnSelection> = {
  delete: (state, ids) => state.deleteElements(ids),
  duplicate: (state, ids) => state.duplicateElements(ids),
  group: (state, ids) => state.groupElements(ids),
  ungroup: (state, ids) => state.ungroupElements(ids.length === 1 ? (ids[0] ?? []) : ids),
  send_forward: each((state, id) => state.moveLayer(id, 'up')),
  send_backward: each((state, id) => state.moveLayer(id, 'down')),
  send_top: each((state, id) => state.moveLayer(id, 'top')),
  send_bottom: each((state, id) => state.moveLayer(id, 'bottom')),
  lock: each((state, id) => state.toggleLock(id)),
}

/** Elements of the open page. */
export class DesignFacade {
  readonly #bridge: AppBridge
  constructor(bridge: AppBridge) {
    this.#bridge = bridge
  }

  get(id?: string, key?: string): unknown {
    const elements = this.#bridge.openDesign?.getElements()
    if (!elements) return null
    if (id === undefined) return elements
    const element = elements.find((one) => one.id === id)
    if (!element) return null
    return key === undefined ? element : (Reflect.get(element, key) ?? null)
  }

  set(id: string, updates: ElementPatch): void {
    const state = this.#bridge.openDesign
    if (!state) return
    state.updateElement(id, updates)
    this.#bridge.propagate('design', 'set', { id, updates })
  }

  create(type: ElementType, properties: ElementPatch = {}): CanvasElement | null {
    const added = this.#bridge.openDesign?.addElement(type, properties)
    if (!added) return null
    this.#bridge.propagate('design', 'create', { type, id: added.id })
    return added
  }

  call(command: string, subCommand?: string): void {
    const state = this.#bridge.openDesign
    if (!state) return
    const element = subCommand === undefined ? undefined : state.getElements().find(({ id }) => id === command)
    if (element && subCommand !== undefined) return this.#flip(state, element, subCommand)
    const run = Object.hasOwn(commands, command) ? commands[command] : undefined
    if (!run) return warnUnsupported('design.call', command, subCommand)
    const ids = state.getSelectedIds()
    if (command === 'ungroup' && ids.length === 0) return
    run(state, ids)
    this.#bridge.propagate('design', command, { ids })
  }

  #flip(state: DesignState, { id, scaleX = 1, scaleY = 1 }: CanvasElement, way: string): void {
    if (way === 'flip_horizontal') state.updateElement(id, { scaleX: -scaleX })
    else if (way === 'flip_vertical') state.updateElement(id, { scaleY: -scaleY })
    else return warnUnsupported('design.call', id, way)
    this.#bridge.propagate('design', way, { id })
  }
}
