import type { Editor } from '@tiptap/core'
import { closeHistory } from '@tiptap/pm/history'
import type { Node } from '@tiptap/pm/model'
import { TextSelection } from '@tiptap/pm/state'
import type { NodeView, ViewMutationRecord } from '@tiptap/pm/view'
import { drawHandles, followPointer } from '~/modules/documents/schema/pictures/followPointer'
import { placeOfDrop } from '~/modules/documents/schema/pictures/placeOfDrop'
import { type TextBoxAttributes, textBoxStyles } from './textBoxMarkup'

const smallest = 40

/** A text box in the open text. Its handles show while somebody writes in it. */
export class TextBoxView implements NodeView {
  readonly dom = document.createElement('div')
  readonly contentDOM = document.createElement('div')
  private readonly frame = document.createElement('div')
  private readonly editor: Editor
  private readonly getPos: () => number | undefined
  private node: Node

  constructor(editor: Editor, node: Node, getPos: () => number | undefined) {
    this.editor = editor
    this.node = node
    this.getPos = getPos
    this.dom.dataset.type = 'text-box'
    this.frame.className = 'textbox-frame'
    this.contentDOM.className = 'aw-textbox-body'
    const grip = document.createElement('span')
    grip.className = 'aw-textbox-move'
    grip.contentEditable = 'false'
    grip.addEventListener('pointerdown', (event) => this.move(event))
    this.frame.append(this.contentDOM, grip)
    drawHandles(this.frame, (event, x, y) => this.resize(event, x, y))
    this.dom.append(this.frame)
    this.draw()
  }

  private get attributes(): TextBoxAttributes {
    return this.node.attrs as TextBoxAttributes
  }

  private draw(): void {
    const { wrap, position } = this.attributes
    const { box, body } = textBoxStyles(this.attributes)
    Object.assign(this.dom.dataset, { wrap, position })
    this.dom.style.cssText = box
    this.contentDOM.style.cssText = body
    this.frame.removeAttribute('style')
  }

  update(node: Node): boolean {
    if (node.type !== this.node.type) return false
    const isSame = node.attrs === this.node.attrs
    this.node = node
    if (!isSame) this.draw()
    return true
  }

  stopEvent = ({ target }: Event): boolean =>
    target instanceof Element && target.closest('.aw-textbox-move, .picture-handle') !== null

  ignoreMutation(change: ViewMutationRecord): boolean {
    if (change.type === 'selection') return false
    return change.type === 'attributes' || !this.contentDOM.contains(change.target)
  }

  private commit(changes: Partial<TextBoxAttributes>): void {
    const { view } = this.editor
    const at = this.getPos()
    if (at === undefined) return
    const tr = closeHistory(view.state.tr)
    for (const [name, value] of Object.entries(changes)) tr.setNodeAttribute(at, name, value)
    view.dispatch(tr)
  }

  /** Moves as a picture does: over the text where it lies over it, else to another line or the other side. */
  private move(event: PointerEvent): void {
    event.preventDefault()
    event.stopPropagation()
    const { view, isEditable } = this.editor
    if (!isEditable) return
    view.focus()
    const { wrap, offsetX, offsetY } = this.attributes
    const isFree = wrap === 'infront' || wrap === 'behind'
    let offset = { offsetX, offsetY }
    followPointer(view, event, {
      move: (x, y) => {
        offset = { offsetX: Math.round(offsetX + x), offsetY: Math.round(offsetY + y) }
        this.frame.style.cssText = `transform: translate(${x}px, ${y}px); opacity: 0.9; pointer-events: none; z-index: 10`
      },
      drop: (last) => (isFree ? this.commit(offset) : this.drop(last)),
      end: () => this.draw(),
    })
  }

  private drop(event: PointerEvent): void {
    const { view } = this.editor
    const at = this.getPos()
    const dropped = placeOfDrop(view, this.dom, this.frame, event)
    if (at === undefined || !dropped) return
    const { side, line } = dropped
    const changes = { wrap: side ? 'square' : 'inline', position: side ?? 'center' } as const
    const end = at + this.node.nodeSize
    if (!line || (line.position >= at && line.position <= end)) return this.commit(changes)
    const goal = view.state.doc.resolve(line.position)
    const edge = !side && line.isBelow ? goal.after(2) : goal.before(2)
    const { tr } = view.state
    tr.delete(at, end)
    const place = tr.mapping.map(edge)
    tr.insert(place, this.node.type.create({ ...this.attributes, ...changes }, this.node.content))
    view.dispatch(closeHistory(tr.setSelection(TextSelection.near(tr.doc.resolve(place + 1)))))
  }

  private resize(event: PointerEvent, x: number, y: number): void {
    const { offsetX, offsetY, wrap } = this.attributes
    const isFree = wrap === 'infront' || wrap === 'behind'
    const [wide, high] = [this.contentDOM.offsetWidth, this.contentDOM.offsetHeight]
    let size = { width: wide, height: high }
    let offset = { offsetX, offsetY }
    followPointer(this.editor.view, event, {
      move: (right, down) => {
        size = {
          width: Math.round(Math.max(smallest, wide + right * x)),
          height: Math.round(Math.max(smallest / 2, high + down * y)),
        }
        // The edge across from the handle stays where it is.
        if (isFree) {
          offset = {
            offsetX: offsetX + (x < 0 ? wide - size.width : 0),
            offsetY: offsetY + (y < 0 ? high - size.height : 0),
          }
          this.dom.style.cssText = `--x: ${offset.offsetX}px; --y: ${offset.offsetY}px`
        }
        this.contentDOM.style.width = `${size.width}px`
        this.contentDOM.style.minHeight = `${size.height}px`
      },
      drop: () => this.commit({ ...size, ...offset }),
      end: () => this.draw(),
    })
  }
}
