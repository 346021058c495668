import { replacedElements } from '~/shared/drawing/settling/replacedElements'
import { seenElement } from '~/modules/canvas/editor/pageLook'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { openImage } from '~/modules/exchange/services/drawn/openImage'
import { boxStyleOf } from '~/shared/drawing/elements/boxStyleOf'
import { isPlainShape } from '~/shared/drawing/elements/shape/PlainShapes'
import { pictureOf } from '~/shared/drawing/elements/pictureOf'
import { fetchFile } from '~/shared/drawing/media/fetchFile'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { elementMatrix, pageMatrix } from '~/shared/drawing/page/elementGeometry'
import { membersByContainer } from '~/shared/drawing/page/elementTree'
import { bareElement } from './bareElement'
import { createCanvasPictures } from './canvasPictures'
import { createPainter, type Painter } from './createPainter'
import type { FramePictures } from './framePictures'
import { pictureNames } from './pictureNames'
import { createStills, drawSmall } from './frameStills'
import { paintElements, type Subject } from './paintElements'
import { createPainting, createPictures, type Painting } from './paintings'
import { figureOf, isFigure } from './plainShapes'
import { type Color, createPart, type Part, putPart, removePart } from './scene'

/** What stands for an element on the canvas. */
type Node = {
  element: CanvasElement
  /** Lies, turns and mixes as the element does. */
  part: Part
  /** What it shows itself: a figure, or a picture of it. */
  shape?: Part
  painting?: Painting
  /** In which its members lie; without it they belong to its picture. */
  inner?: Part
  memberIds: string[]
  /** What lay in it when its picture was asked for. */
  painted: CanvasElement[]
}

/** So many are laid out together: it takes less than a frame. */
const batch = 60
const mostShapes = 400
/** A frame spends no more on making pictures sharp while the view moves, and while it rests. */
const [mostTime, mostTimeAtRest] = [5, 40]
/** So long painting waits for stored pictures. */
const patience = 2000
/** So long after a movement the view rests. */
const restAfter = 120

const containers = new Set(['group', 'frame', 'section', 'sticky', 'diagram', 'clip-frame'])

/** Whether a container and all that lies in it are mixed with the ground as one. */
function isOne(element: CanvasElement): boolean {
  const { opacity, filter, clipPath, maskImage, mixBlendMode } = boxStyleOf(element)
  const isFaded = opacity !== undefined && opacity !== 1
  return !!element.mask || isFaded || !!(filter ?? clipPath ?? maskImage ?? mixBlendMode)
}

/** Shows nothing but its members. */
const isClear = (element: CanvasElement): boolean =>
  element.type === 'group' || (element.type === 'frame' && !element.fill && !element.stroke && !pictureOf(element))

/** What only says where an element lies, or what it is called. */
const placing = new Set(
  (
    'x y rotation scaleX scaleY skewX skewY transformOrigin opacity blendMode visible locked name isNamed zIndex ' +
    'parentId children'
  ).split(' '),
)

function looksDifferent(before: CanvasElement, after: CanvasElement): boolean {
  if (before === after) return false
  const [old, now] = [new Map(Object.entries(before)), new Map(Object.entries(after))]
  return [...old.keys(), ...now.keys()].some((field) => !placing.has(field) && old.get(field) !== now.get(field))
}

const isMove = (patch: ElementPatch) => Object.keys(patch).every((field) => field === 'x' || field === 'y')

/**
 * Draws the open page with the graphics card. Rectangles and ellipses are worked out there; all else is a picture of the
 * drawing that it has everywhere, painted once and shown at any place. A change concerns only the element that it changes.
 */
export class VectorRenderer {
  private readonly world = createPart()
  private readonly overlay = createPart()
  private readonly copies = createPart()
  private readonly nodes = new Map<string, Node>()
  private readonly files = createCanvasPictures((ids) => this.paintAgain(ids))
  private readonly stale = new Set<string>()
  private readonly view: StageView
  private readonly painter: Painter
  private readonly pictures: ReturnType<typeof createPictures>
  private readonly stills: ReturnType<typeof createStills>
  private readonly frames: FramePictures
  private patched = new Map<string, ElementPatch>()
  private raisedIds: string[] | undefined
  private copiedIds: string[] | undefined
  private elements: CanvasElement[] = []
  private members: Map<string, CanvasElement[]> | undefined
  private pageId = ''
  private look: unknown
  private isPainting = false
  /** Something on the page is drawn differently. */
  private isChanged = true
  private isDestroyed = false
  private movedAt = 0
  private shownAt = ''

  /** Fails where the browser can't draw this way. */
  constructor(view: StageView, canvas: HTMLCanvasElement, ground: Color, frames: FramePictures) {
    this.view = view
    this.frames = frames
    this.painter = createPainter(canvas, ground)
    this.pictures = createPictures(this.painter)
    this.stills = createStills(this.painter)
    putPart(this.overlay, this.copies)
    document.fonts.addEventListener('loadingdone', this.paintUnsure)
  }

  private readonly find = (id: string) => seenElement(this.view.design, this.pageId, id)

  /** Looks at what has changed on the page since it was drawn. */
  private renderPage(): void {
    const { store, state, pageLook } = this.view.design
    const { pageId } = state.get()
    const elements = store.page(pageId)?.elements ?? []
    const look = pageLook.get()
    if (elements === this.elements && pageId === this.pageId && look === this.look) return
    const isSame = pageId === this.pageId && look === this.look && !look
    const replaced = isSame ? replacedElements(this.elements, elements) : undefined
    const isOther = pageId !== this.pageId
    if (isOther) for (const id of this.nodes.keys()) this.removeNodeGraphics(id)
    this.elements = elements
    this.pageId = pageId
    this.look = look
    this.members = undefined
    this.isChanged = true
    if (replaced) for (const [, { id }] of replaced) this.updateNode(id)
    else this.arrange(this.world, store.memberIds(pageId))
    for (const id of this.nodes.keys()) if (!store.find(id)) this.removeNodeGraphics(id)
    if (isOther) void this.recall()
    else for (const id of this.stills.ids()) if (!this.isAsRecalled(id)) this.stills.drop(id)
  }

  /** What lay in frames whose stored pictures were asked for. */
  private recalled = new Map<string, CanvasElement[]>()
  private isAsRecalled(id: string): boolean {
    const [before, now] = [this.recalled.get(id), this.inside([id])]
    return now.length === before?.length && now.every((element, index) => element === before[index])
  }

  /** Until a frame is painted, one sees how it was when it was seen last. */
  private async recall(): Promise<void> {
    const page = this.view.design.store.page(this.pageId)
    const names = page && !this.look ? pictureNames(page) : new Map<string, string>()
    this.recalled = new Map(Array.from(names.keys(), (id) => [id, this.inside([id])]))
    if (names.size === 0) return
    // They come sooner if nothing is painted meanwhile.
    this.isRecalling = true
    await Promise.race([this.showStills(names), new Promise((resolve) => setTimeout(resolve, patience))])
    this.isRecalling = false
    if (!this.isDestroyed) this.view.invalidate()
  }

  private async showStills(names: Map<string, string>): Promise<void> {
    const found = await this.frames.find(names)
    const showing = found.map(async ([id, address]) => {
      const picture = await openImage(await (await fetchFile(address)).blob())
      const { element, inner } = this.nodes.get(id) ?? {}
      if (this.isDestroyed || !element || !inner || !this.isAsRecalled(id) || this.isPainted(id)) return
      this.stills.show(id, element, inner, picture)
      this.isChanged = true
      this.view.invalidate()
    })
    await Promise.allSettled(showing)
  }
  private isRecalling = false

  /** Whether all that is seen of an element is there, with what lies in it. */
  private isPainted(id: string, seen = this.seen()): boolean {
    const node = this.nodes.get(id)
    if (!node) return true
    if (seen.has(id) ? !this.isReady(id) : this.stale.has(id) || this.inWork.has(id)) return false
    return !node.inner || node.memberIds.every((member) => this.isPainted(member, seen))
  }
  private readonly seen = () => new Set(this.view.boxes().within(this.view.design.camera.worldInView()))

  /** Somebody changes what lies in a frame: from now on it is seen itself, painted or not. */
  private openFrame(id: string | undefined): void {
    for (let one = id; one; one = this.view.design.store.find(one)?.parentId) {
      if (this.stills.drop(one)) this.isChanged = true
    }
  }

  /** A small picture of a frame; nothing while the canvas itself is still being painted. */
  async drawFrame(id: string): Promise<Blob | null | undefined> {
    const element = this.find(id)
    if (!element || this.look || this.isPainting || this.stale.size > 0) return undefined
    return drawSmall({ element, members: this.allMembers() }, this.files)
  }

  /** The members of a container in their order, each with what it shows now. */
  private arrange(parent: Part, ids: string[]): void {
    for (const [index, id] of ids.entries()) {
      const node = this.renderNode(id)
      if (node) putPart(parent, node.part, index)
    }
  }

  /** The element itself, or the one whose picture shows it. */
  private nodeAround(id: string): Node | undefined {
    const own = this.nodes.get(id)
    if (own) return own
    const { parentId } = this.view.design.store.find(id) ?? {}
    return parentId ? this.nodeAround(parentId) : undefined
  }

  private renderNode(id: string): Node | undefined {
    const element = this.find(id)
    if (!element) return undefined
    const before = this.nodes.get(id)
    const node: Node = before ?? { element, part: createPart(), memberIds: [], painted: [] }
    this.nodes.set(id, node)
    const memberIds = this.view.design.store.memberIds(this.pageId, id)
    if (!before || before.element !== element) this.show(node, element, memberIds, !before)
    if (node.inner) this.arrange(node.inner, memberIds)
    else if (memberIds.length > 0 || node.memberIds.length > 0) {
      for (const member of memberIds) this.removeNodeGraphics(member)
      const inside = this.inside(memberIds)
      const isSame = inside.length === node.painted.length && inside.every((one, index) => one === node.painted[index])
      if (!isSame) this.stale.add(id)
      node.painted = inside
    }
    node.memberIds = memberIds
    return node
  }

  private inside(ids: string[]): CanvasElement[] {
    const { store } = this.view.design
    return ids.flatMap((id) => [this.find(id) ?? [], this.inside(store.memberIds(this.pageId, id))].flat())
  }

  private show(node: Node, element: CanvasElement, memberIds: string[], isNew: boolean): void {
    const before = node.element
    node.element = element
    this.place(node, element)
    const holdsMembers = (containers.has(element.type) || memberIds.length > 0) && !isOne(element)
    const isOther = holdsMembers !== !!node.inner
    if (holdsMembers && !node.inner) {
      node.inner = createPart()
      putPart(node.part, node.inner)
    } else if (!holdsMembers && node.inner) {
      for (const id of node.memberIds) this.removeNodeGraphics(id)
      removePart(node.inner)
      node.inner = undefined
    }
    if (!isNew && !isOther && !looksDifferent(before, element)) return
    const ground = bareElement(element)
    if (node.inner && isClear(element)) {
      this.clearShape(node)
      this.clearPicture(node)
    } else if ((node.inner || memberIds.length === 0) && isFigure(ground)) {
      this.clearPicture(node)
      this.setShape(node, ground)
    } else {
      this.clearShape(node)
      if (!node.painting) {
        node.painting = createPainting()
        putPart(node.part, node.painting.part, 0)
      }
      this.stale.add(element.id)
    }
  }

  private setShape(node: Node, ground: CanvasElement): void {
    node.shape ??= createPart()
    node.shape.figure = figureOf(ground)
    putPart(node.part, node.shape, 0)
  }

  private clearShape(node: Node): void {
    if (node.shape) removePart(node.shape)
    node.shape = undefined
  }

  private clearPicture(node: Node): void {
    if (!node.painting) return
    this.pictures.drop(node.painting)
    removePart(node.painting.part)
    node.painting = undefined
    this.stale.delete(node.element.id)
  }

  private place({ part }: Node, element: CanvasElement): void {
    part.matrix = elementMatrix(element)
    part.isShown = element.visible !== false
    part.opacity = Math.min(element.opacity ?? 1, 1)
    part.blend = element.blendMode ?? 'normal'
  }

  /** Draws one element anew, at its place among the others. */
  private updateNode(id: string): void {
    const node = this.nodeAround(id)
    if (!node) return
    if (node.element.id === id) this.renderNode(id)
    else this.stale.add(node.element.id)
  }

  private removeNodeGraphics(id: string): void {
    const node = this.nodes.get(id)
    if (!node) return
    const { store } = this.view.design
    this.nodes.delete(id)
    this.stills.drop(id)
    for (const member of node.memberIds) {
      const element = store.find(member)
      // What lay in it may lie elsewhere by now, as after ungrouping.
      if (!element || element.parentId === id) this.removeNodeGraphics(member)
    }
    this.clearPicture(node)
    this.stale.delete(id)
    removePart(node.part)
    this.isChanged = true
  }

  /** Shows what is being dragged, here or by colleagues, without a change of the design. */
  private showPreview(): void {
    const { preview, theirPreview, marks } = this.view
    const isRunning = preview.isRunning() || theirPreview.isRunning()
    if (!isRunning && this.patched.size === 0 && !this.raisedIds && !marks.copiedIds && !this.copiedIds) return
    const now = new Map([...theirPreview.shown(), ...preview.shown()])
    for (const [id, patch] of this.patched) if (!now.has(id)) this.showPatched(id, {}, isMove(patch))
    for (const [id, patch] of now) this.showPatched(id, patch, isMove(patch))
    this.patched = now
    this.showRaised()
    this.showCopied()
    this.isChanged = true
  }

  private showPatched(id: string, patch: ElementPatch, isMoved: boolean): void {
    const node = this.nodes.get(id)
    if (!node) return
    const element = { ...node.element, ...patch }
    this.openFrame(isMoved ? element.parentId : id)
    this.place(node, element)
    if (isMoved) return
    if (node.shape) this.setShape(node, bareElement(element))
    // A picture is stretched until it is painted in its new size.
    const { width = 1, height = 1 } = node.element
    const [across, down] = [(element.width ?? width) / (width || 1), (element.height ?? height) / (height || 1)]
    if (node.painting) node.painting.part.matrix = { a: across, b: 0, c: 0, d: down, e: 0, f: 0 }
  }

  /** What is dragged over a container lies above it, wherever both stand in the order of the page. */
  private showRaised(): void {
    const { raisedIds } = this.view.marks
    const { store } = this.view.design
    if (this.raisedIds && this.raisedIds !== raisedIds) {
      for (const { parentId } of this.raisedIds.flatMap((id) => store.find(id) ?? [])) {
        const parent = parentId ? this.nodes.get(parentId)?.inner : this.world
        if (parent) this.arrange(parent, store.memberIds(this.pageId, parentId))
      }
    }
    for (const id of raisedIds ?? []) {
      const [node, element] = [this.nodes.get(id), this.view.preview.find(id)]
      if (!node || !element) continue
      if (node.part.parent !== this.overlay) putPart(this.overlay, node.part)
      node.part.matrix = pageMatrix(element, this.view.preview.find)
    }
    this.raisedIds = raisedIds
  }

  /** What stays where it is while a copy of it is dragged away. */
  private showCopied(): void {
    const { copiedIds } = this.view.marks
    if (copiedIds === this.copiedIds) return
    this.copiedIds = copiedIds
    this.copies.parts = []
    const { find } = this.view.design.store
    for (const id of copiedIds ?? []) {
      const [node, element] = [this.nodes.get(id), find(id)]
      if (node && element) putPart(this.copies, { ...node.part, matrix: pageMatrix(element, find), parent: undefined })
    }
  }

  /** The element whose picture shows this one; nothing for what is drawn without. */
  pictureWith(id: string): string | undefined {
    const node = this.nodeAround(id)
    return node?.painting && !node.inner ? node.element.id : undefined
  }

  /** Whether the canvas shows an element as it is now. */
  isReady(id: string): boolean {
    if (this.stale.has(id) || this.inWork.has(id)) return false
    const { painting } = this.nodes.get(id) ?? {}
    return !painting?.recording?.bounds() || painting.resolution > 0
  }

  /** Those that somebody writes in or changes lie over the canvas as other pages have them. */
  hide(ids: ReadonlySet<string>): void {
    let isOther = false
    for (const id of new Set([...ids, ...this.hidden])) {
      const part = this.nodes.get(id)?.painting?.part
      if (!part || part.isShown !== ids.has(id)) continue
      part.isShown = !ids.has(id)
      isOther = this.isChanged = true
    }
    this.hidden = ids
    for (const id of ids) this.openFrame(id)
    // In the same frame, so that nothing is missing in between.
    if (isOther) this.draw()
  }
  private hidden: ReadonlySet<string> = new Set()

  /** One frame. Nothing is drawn where all is as it was. */
  draw(): void {
    if (this.isDestroyed) return
    this.renderPage()
    this.showPreview()
    const { zoom, panX, panY, viewportWidth: width, viewportHeight: height } = this.view.design.camera
    const density = window.devicePixelRatio || 1
    const place = [zoom, panX, panY, width, height, density].join()
    const isMoved = place !== this.shownAt
    if (isMoved) this.movedAt = performance.now()
    this.shownAt = place
    const isWaiting = this.sharpen(zoom * density)
    this.showPainted()
    if (this.isChanged) this.painter.take([this.world, this.overlay])
    if (this.isChanged || isMoved) this.painter.draw({ zoom, panX, panY, width, height, density })
    this.isChanged = false
    if (isWaiting) this.view.invalidate()
    void this.paint()
  }

  private lookAgainAt = 0

  /** Gives what is in view pictures as sharp as the screen. Says whether something is left to do. */
  private sharpen(wanted: number): boolean {
    const now = performance.now()
    const isMoving = now - this.movedAt < restAfter
    // To look through thousands of shapes takes longer than to draw them: it gets a small part of the time.
    if (isMoving && now < this.lookAgainAt) return true
    const until = now + (isMoving ? mostTime : mostTimeAtRest)
    let isSharp = true
    for (const id of this.view.boxes().within(this.view.design.camera.worldInView())) {
      const painting = this.nodes.get(id)?.painting
      if (!painting?.recording) continue
      // While the view moves, only what has no picture at all gets one.
      if (isMoving && painting.resolution > wanted / 4) continue
      if (this.pictures.sharpen(painting, wanted)) {
        this.isChanged = true
        isSharp = false
      }
      if (performance.now() > until) return true
    }
    const end = performance.now()
    if (isSharp) this.lookAgainAt = end + 20 * (end - now)
    this.pictures.keepWithinBudget(({ seenAt }) => performance.now() - seenAt < 1000)
    return isMoving
  }

  private showPainted(): void {
    const ids = this.stills.ids()
    const seen = ids.length > 0 ? this.seen() : undefined
    for (const id of ids) if (this.isPainted(id, seen) && this.stills.drop(id)) this.isChanged = true
  }

  private allMembers(): Map<string, CanvasElement[]> {
    this.members ??= membersByContainer(this.elements.flatMap((one) => this.find(one.id) ?? []))
    return this.members
  }

  private subjectOf(id: string): Subject | undefined {
    const node = this.nodes.get(id)
    if (!node?.painting) return undefined
    if (node.inner || node.memberIds.length === 0) return { element: node.element, members: new Map() }
    return { element: node.element, members: this.allMembers() }
  }

  /** Painted while a typeface was on its way. */
  private readonly unsure = new Set<string>()
  private readonly paintUnsure = (): void => {
    this.paintAgain(this.unsure)
    this.unsure.clear()
  }

  private paintAgain(ids: Iterable<string>): void {
    for (const id of ids) if (this.nodes.get(id)?.painting) this.stale.add(id)
    this.view.invalidate()
  }

  private inWork: ReadonlySet<string> = new Set()

  /** Paints what has changed, a few at a time and what is in view first. */
  private async paint(): Promise<void> {
    if (this.isPainting || this.isRecalling || this.stale.size === 0) return
    const { editingId, cell } = this.view.design.state.get()
    const seen = this.view.visible.ids.get()
    const waiting = [...this.stale].filter((id) => id !== editingId && id !== cell?.elementId)
    const first = waiting.filter((id) => seen.has(id))
    const next = first.length > 0 ? first : waiting
    // Shapes need no layout.
    const isShape = (id: string) => isPlainShape(bareElement(this.nodes.get(id)?.element ?? { id, type: 'group' }))
    const ids = [...next.filter(isShape).slice(0, mostShapes), ...next.filter((id) => !isShape(id)).slice(0, batch)]
    if (ids.length === 0) return
    this.isPainting = true
    this.inWork = new Set(ids)
    for (const id of ids) this.stale.delete(id)
    const subjects = ids.flatMap((id) => this.subjectOf(id) ?? [])
    try {
      const paintings = await paintElements(subjects, this.files)
      for (const [index, { element }] of subjects.entries()) {
        const painting = this.nodes.get(element.id)?.painting
        if (!painting || this.isDestroyed) continue
        painting.recording = paintings[index]
        // Of a text without words nothing is left to see.
        if (painting.recording && !painting.recording.bounds()) {
          this.pictures.drop(painting)
          this.isChanged = true
        }
        if (document.fonts.status === 'loading') this.unsure.add(element.id)
        // The old picture is seen until the new one is there.
        painting.resolution = 0
        painting.part.matrix = createPart().matrix
      }
    } finally {
      this.isPainting = false
      this.inWork = new Set()
      if (!this.isDestroyed) this.view.invalidate()
    }
    // While the view moves, each frame decides whether there is time for more.
    if (!this.isDestroyed && performance.now() - this.movedAt > restAfter) void this.paint()
  }

  destroy(): void {
    this.isDestroyed = true
    document.fonts.removeEventListener('loadingdone', this.paintUnsure)
    this.files.destroy()
    for (const id of this.nodes.keys()) this.removeNodeGraphics(id)
    this.painter.destroy()
  }
}
