import type { Editor } from '@tiptap/core'
import { closeHistory } from '@tiptap/pm/history'
import type { Node } from '@tiptap/pm/model'
import { NodeSelection } from '@tiptap/pm/state'
import type { NodeView } from '@tiptap/pm/view'
import { scaleOf } from '~/modules/documents/pages/measureParts'
import { drawHandles, followPointer } from './followPointer'
import { type Line, placePicture } from './placePicture'
import { type PictureAttributes, pictureMarkup } from './pictureMarkup'
import { placeOfDrop } from './placeOfDrop'

const smallest = 24

const fresh = new Map<string, string>()

/** Shows a picture that was stored a moment ago from this browser, so that it does not vanish while it is fetched. */
export const showFromHere = (src: string, file: File): void => void fresh.set(src, URL.createObjectURL(file))

const isFree = ({ dataWrap }: PictureAttributes) => dataWrap === 'infront' || dataWrap === 'behind'

/** A picture in the open text: chosen by a press, moved and sized by a mouse, a pen or a finger. */
export class PictureView implements NodeView {
  readonly dom = document.createElement('span')
  private readonly box = document.createElement('span')
  private readonly image = document.createElement('img')
  private readonly editor: Editor
  private readonly getPos: () => number | undefined
  private node: Node
  private isDragging = false

  constructor(editor: Editor, node: Node, getPos: () => number | undefined) {
    this.editor = editor
    this.node = node
    this.getPos = getPos
    this.box.className = 'picture-box'
    this.box.append(this.image)
    this.dom.append(this.box)
    this.draw()
    this.dom.addEventListener('pointerdown', (event) => this.press(event))
    // Else the browser begins to choose text, or to drag a copy of the file.
    for (const kind of ['mousedown', 'dragstart']) this.dom.addEventListener(kind, (event) => event.preventDefault())
  }

  private get attributes(): PictureAttributes {
    return this.node.attrs as PictureAttributes
  }

  private draw(): void {
    const { wrapper, image } = pictureMarkup(this.attributes)
    const write = (element: HTMLElement, values: Record<string, unknown>) => {
      for (const name of element.getAttributeNames()) if (!(name in values)) element.removeAttribute(name)
      for (const [name, value] of Object.entries(values))
        if (element.getAttribute(name) !== value) element.setAttribute(name, String(value))
    }
    const isChosen = this.dom.classList.contains('is-chosen')
    write(this.dom, { ...wrapper, contenteditable: 'false', class: isChosen ? 'is-chosen' : '' })
    write(this.image, { ...image, src: fresh.get(image.src) ?? image.src, draggable: 'false' })
    this.box.removeAttribute('style')
  }

  update(node: Node): boolean {
    if (node.type !== this.node.type) return false
    this.node = node
    if (!this.isDragging) this.draw()
    return true
  }

  selectNode(): void {
    this.dom.classList.add('is-chosen')
    if (!this.editor.isEditable) return
    drawHandles(this.box, (event, x, y) => this.resize(event, x, y))
  }

  deselectNode(): void {
    this.dom.classList.remove('is-chosen')
    for (const handle of this.box.querySelectorAll('.picture-handle')) handle.remove()
  }

  stopEvent = ({ type }: Event): boolean => /^(mouse|pointer|touch|drag|click)/.test(type)
  ignoreMutation = (): boolean => true

  private follow(start: PointerEvent, move: (x: number, y: number) => void, drop: (event: PointerEvent) => void): void {
    followPointer(this.editor.view, start, {
      move: (x, y) => {
        this.isDragging = true
        move(x, y)
      },
      drop: (event) => {
        this.isDragging = false
        if (this.dom.isConnected) drop(event)
      },
      end: () => {
        this.isDragging = false
        this.draw()
      },
    })
  }

  private commit(changes: Partial<PictureAttributes>, line?: Line): void {
    const { view } = this.editor
    const at = this.getPos()
    if (at === undefined) return
    view.dispatch(closeHistory(view.state.tr))
    view.dispatch(closeHistory(placePicture(view.state.tr, at, changes, line)))
  }

  private press(event: PointerEvent): void {
    const at = this.getPos()
    const { view, isEditable } = this.editor
    if (event.button !== 0 || at === undefined || (event.target as Element).closest('.picture-handle')) return
    const wasChosen = this.dom.classList.contains('is-chosen')
    view.dispatch(view.state.tr.setSelection(NodeSelection.create(view.state.doc, at)))
    view.focus()
    // A finger scrolls over a picture until it has chosen it.
    if (!isEditable || (event.pointerType === 'touch' && !wasChosen)) return
    const { dataOffsetX, dataOffsetY } = this.attributes
    if (isFree(this.attributes)) {
      let offset = { dataOffsetX, dataOffsetY }
      this.follow(
        event,
        (x, y) => {
          offset = { dataOffsetX: Math.round(dataOffsetX + x), dataOffsetY: Math.round(dataOffsetY + y) }
          this.dom.style.cssText = `--x: ${offset.dataOffsetX}px; --y: ${offset.dataOffsetY}px`
        },
        () => this.commit(offset),
      )
      return
    }
    this.follow(
      event,
      (x, y) => {
        this.box.style.cssText = `transform: translate(${x}px, ${y}px); opacity: 0.85; pointer-events: none; z-index: 10`
      },
      (last) => this.drop(last),
    )
  }

  /** Let go near an edge of the text, the picture stands there and the text runs around it. */
  private drop(event: PointerEvent): void {
    const { view } = this.editor
    const dropped = placeOfDrop(view, this.dom, this.box, event)
    if (!dropped) return
    const { side, room, line } = dropped
    const { width, height } = this.attributes
    const shown = this.box.getBoundingClientRect().width / scaleOf(view)
    // Beside a picture there has to be room for words.
    const share = Math.min(1, (room * 0.6) / shown)
    const narrower = side &&
      share < 1 && {
        width: Math.round(shown * share),
        height: width && height ? Math.round((shown * share * height) / width) : null,
      }
    this.commit({ dataWrap: side ? 'square' : 'inline', dataPosition: side ?? 'center', ...narrower }, line)
  }

  private resize(event: PointerEvent, x: number, y: number): void {
    const [before, tall] = [this.image.offsetWidth, this.image.offsetHeight]
    const most = isFree(this.attributes) ? Infinity : (this.dom.parentElement?.clientWidth ?? Infinity)
    let size = { width: before, height: tall }
    this.follow(
      event,
      (right, down) => {
        const wide = Math.min(most, Math.max(smallest, before + right * x))
        const high = Math.max(smallest, tall + down * y)
        const share = Math.min(
          most / before,
          Math.max(smallest / before, Math.abs(right) > Math.abs(down) ? wide / before : high / tall),
        )
        size =
          x && y
            ? { width: Math.round(before * share), height: Math.round(tall * share) }
            : { width: Math.round(wide), height: Math.round(high) }
        this.image.style.width = `${size.width}px`
        this.image.style.aspectRatio = `${size.width} / ${size.height}`
      },
      () => this.commit(size),
    )
  }
}
