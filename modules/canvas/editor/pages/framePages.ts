import { pageCopier } from '~/modules/canvas/commands/copyElements'
import { type CanvasAction, changeOf, isElementAction } from '~/modules/canvas/document/canvasAction'
import type { Change, DesignStore } from '~/modules/canvas/document/designStore'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { Text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import type { DesignPage, PageBackground } from '~/shared/drawing/page/designPage'
import type { Box, CanvasElement } from '~/shared/drawing/page/element'
import { frameAsPage, framesOn, type PlacedFrame } from '~/shared/drawing/page/framesOn'
import { fillToCss, readFill } from '~/shared/drawing/paint/fillValue'

const white = '#ffffff'
const apart = 160

function groundOf({ fill, imageSrc, imageStorageKey }: CanvasElement): PageBackground {
  const value = readFill(fill)
  const css = fillToCss(value)
  if (imageSrc || imageStorageKey) return { type: 'image', imageSrc, imageStorageKey, color: css }
  return value.type === 'solid' ? { type: 'color', color: css } : { type: 'gradient', gradient: css }
}

const known = new WeakMap<DesignPage, DesignPage>()

/** A frame of an open canvas as a page: its fill is the ground of all that lies in it. It has the id of the frame. */
export function pageOfFrame(canvas: DesignPage, frame: PlacedFrame): DesignPage {
  const whole = frameAsPage(canvas, frame)
  const before = known.get(whole)
  if (before) return before
  const own = whole.elements.find(({ id }) => id === frame.id)
  const elements = whole.elements.flatMap((element) => {
    if (element === own) return []
    return element.parentId === frame.id ? { ...element, parentId: undefined } : element
  })
  const page = { ...whole, id: frame.id, background: own && groundOf(own), elements }
  known.set(whole, page)
  return page
}

/** What a design has as pages: on an open canvas its frames. */
export const pagesIn = ({ isOpenCanvas }: CanvasEditor, pages: DesignPage[]): DesignPage[] =>
  isOpenCanvas ? pages.flatMap((canvas) => framesOn(canvas).map((frame) => pageOfFrame(canvas, frame))) : pages

/** The page that somebody works on. On an open canvas the frame with what is chosen, or that which is seen nearest to the middle. */
export function pageInUse({ design, view, isOpenCanvas }: CanvasEditor): DesignPage | undefined {
  const { pageId, selectedIds } = design.state.get()
  const page = design.store.page(pageId)
  if (!page || !isOpenCanvas) return page
  const around = new Set<string>()
  for (let one = design.store.find(selectedIds[0] ?? ''); one; one = design.store.find(one.parentId ?? ''))
    around.add(one.id)
  const seen = view.seen()
  const isSeen = ({ x, y, width, height }: Box) =>
    x < seen.x + seen.width && seen.x < x + width && y < seen.y + seen.height && seen.y < y + height
  const fromMiddle = ({ x, y, width, height }: Box) =>
    Math.hypot(x + width / 2 - seen.x - seen.width / 2, y + height / 2 - seen.y - seen.height / 2)
  const frames = framesOn(page)
  const [nearest] = frames.filter(isSeen).toSorted((one, other) => fromMiddle(one) - fromMiddle(other))
  const frame = frames.find(({ id }) => around.has(id)) ?? nearest
  return frame && pageOfFrame(page, frame)
}

/** Beside whatever lies where a frame is wanted. */
function freePlace({ elements }: DesignPage, wanted: Box): Box {
  const roots = elements.filter(({ parentId }) => !parentId)
  let box = wanted
  for (;;) {
    const { x, y, width, height } = box
    const inWay = roots.find(
      (root) =>
        x < (root.x ?? 0) + (root.width ?? 0) &&
        (root.x ?? 0) < x + width &&
        y < (root.y ?? 0) + (root.height ?? 0) &&
        (root.y ?? 0) < y + height,
    )
    if (!inWay) return box
    box = { ...box, x: (inWay.x ?? 0) + (inWay.width ?? 0) + apart }
  }
}

/** A new frame with all of a page, as high as the one beside which it is to lie, else in the middle of what is seen. */
export function newFrameFor({ design, view }: CanvasEditor, page: DesignPage, besideId?: string): Change['actions'] {
  const canvas = design.store.page(design.state.get().pageId)
  if (!canvas) return []
  const frames = framesOn(canvas)
  const beside = frames.find(({ id }) => id === besideId)
  const { x, y, width, height } = view.seen()
  const size = { width: page.width, height: page.height }
  const middle = { x: Math.round(x + (width - size.width) / 2), y: Math.round(y + (height - size.height) / 2) }
  const frame: CanvasElement = {
    id: page.id,
    type: 'frame',
    name: translations.t('editor:frames.numbered', 'Frame {{number}}', { number: frames.length + 1 }),
    ...freePlace(canvas, { ...(beside ? { x: beside.x, y: beside.y } : middle), ...size }),
    ...lookOf(page.background),
    frameConfig: { isTopLevel: true },
  }
  return [{ type: 'ADD_ELEMENT', pageId: canvas.id, elements: [frame, ...membersOf(page.id, page.elements)] }]
}

/** A frame shows the ground of a page itself, a picture too. */
const lookOf = ({ type, color, gradient, imageSrc, imageStorageKey }: PageBackground = { type: 'color' }) => ({
  fill: (type === 'gradient' && gradient) || color || white,
  imageSrc: type === 'image' ? imageSrc : undefined,
  imageStorageKey: type === 'image' ? imageStorageKey : undefined,
})
const membersOf = (frameId: string, elements: CanvasElement[]) =>
  elements.map((element) => (element.parentId ? element : { ...element, parentId: frameId }))

/** Pages of a template as new frames side by side: one step. */
export function addFrames(editor: CanvasEditor, label: Text, pages: DesignPage[]): void {
  const { design, view } = editor
  design.commitInteraction()
  design.suppressHistory()
  const copy = pageCopier()
  let last: string | undefined
  for (const page of pages) {
    const added = { ...page, id: crypto.randomUUID(), elements: copy(page.elements).elements }
    if (design.run({ label, actions: newFrameFor(editor, added, last) }, [added.id], 'template')) last = added.id
  }
  design.resumeHistory()
  const canvas = design.store.page(design.state.get().pageId)
  const frame = canvas && framesOn(canvas).find(({ id }) => id === last)
  if (frame) view.focus(frame)
}

/** A change of pages that are frames, as one of the canvas on which they lie. Others stay as they are. */
export function inFrames(store: DesignStore, { actions, ...change }: Change): Change {
  const canvasOf = (frameId: string) =>
    store.pages.get().find(({ elements }) => elements.some(({ id }) => id === frameId))?.id ?? frameId
  const written = actions.map((action): CanvasAction => {
    if (!('pageId' in action) || store.page(action.pageId)) return action
    const frame = store.find(action.pageId)
    if (!frame) return action
    const pageId = canvasOf(frame.id)
    if (action.type === 'UPDATE_PAGE') {
      const changes = [changeOf(frame, lookOf(action.next.background))]
      return { type: 'BULK_UPDATE_ELEMENT', pageId, changes }
    }
    if (action.type === 'ADD_ELEMENT') return { ...action, pageId, elements: membersOf(frame.id, action.elements) }
    return isElementAction(action) ? { ...action, pageId } : action
  })
  return { ...change, actions: written }
}
