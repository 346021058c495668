import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { createCanvasSurface, type Recording } from '~/modules/exchange/services/drawn/canvasSurface'
import { faded, plainInk } from '~/modules/exchange/services/drawn/inks'
import { paintPage } from '~/modules/exchange/services/drawn/paintPage'
import { openBackstage } from '~/modules/exchange/services/pdf/backstage'
import { paintOf } from '~/shared/drawing/elements/shape/paintOf'
import { shapeLook } from '~/shared/drawing/elements/shape/PathShape'
import { isPlainShape } from '~/shared/drawing/elements/shape/PlainShapes'
import { outlineOf } from '~/shared/drawing/elements/shape/ShapeDrawing'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { DrawnElements, ink } from '~/shared/drawing/page/StaticPageView'
import { parsePathData } from '~/shared/drawing/vectors/paths/pathCommands'
import { bareElement } from './bareElement'
import type { CanvasPictures, ElementPictures } from './canvasPictures'

/** An element with all that lies in it, by the container. */
export type Subject = { element: CanvasElement; members: Map<string, CanvasElement[]> }

/** What a picture or a typeface changes is painted again when it has come. */
const patience = 1500
const sleep = (time: number) => new Promise<void>((resolve) => setTimeout(resolve, time))

/** A typeface has not come in time: others are not to wait for it. */
let isTired = false

async function settlePicture(image: HTMLImageElement, { addressOf }: ElementPictures): Promise<void> {
  image.loading = 'eager'
  const address = image.getAttribute('src')
  const shown = address && (await addressOf(address))
  if (!shown) return image.removeAttribute('src')
  if (shown !== address) image.src = shown
  return image.decode().catch(() => undefined)
}

async function settle(nodes: HTMLElement, pictures: ElementPictures[]): Promise<void> {
  const settling = Array.from(nodes.children).flatMap((node, index) =>
    Array.from(node.querySelectorAll('img'), (image) => settlePicture(image, pictures[index]!)),
  )
  // Asks for the typefaces of all that stands there.
  nodes.getBoundingClientRect()
  if (settling.length > 0) {
    await Promise.race([Promise.all(settling), sleep(patience)])
    // Where a picture lies may only be known now: let it be placed.
    await sleep(0)
    flushSync(() => undefined)
  }
  if (document.fonts.status !== 'loading' || isTired) return
  await Promise.race([document.fonts.ready, sleep(patience)])
  isTired = document.fonts.status === 'loading'
}

/** The outline of a shape is known without a layout. That of an ellipse lies within its box. */
const isKnown = ({ element, members }: Subject) =>
  element.type !== 'circle' && !members.has(element.id) && isPlainShape(bareElement(element))

function recordShape(element: CanvasElement): Recording {
  const { surface, recording } = createCanvasSurface()
  const {
    fill,
    fillOpacity = 1,
    stroke,
    strokeWidth,
    strokeDasharray,
    strokeDashoffset,
    ...line
  } = shapeLook(element, paintOf(element))
  const inkOf = (color: string) => (color === 'none' || color === 'transparent' ? undefined : plainInk(color))
  const [area, edge] = [inkOf(fill), strokeWidth > 0 ? inkOf(stroke) : undefined]
  surface.shape({
    commands: parsePathData(outlineOf(element)),
    fillRule: element.fillRule ?? 'nonzero',
    fill: area && faded(area, fillOpacity),
    line: edge && {
      ink: edge,
      width: strokeWidth,
      cap: line.strokeLinecap,
      join: line.strokeLinejoin,
      dash: strokeDasharray?.split(' ').map(Number),
      dashOffset: strokeDashoffset,
    },
  })
  return recording
}

let backstage: Promise<HTMLElement> | undefined

/** Elements as the browser lays them out, each to be drawn at any size: the same drawing as on every other page. */
export async function paintElements(subjects: Subject[], pictures: CanvasPictures): Promise<(Recording | undefined)[]> {
  const others = subjects.filter((subject) => !isKnown(subject))
  const laidOut = others.length > 0 ? await paintLaidOut(others, pictures) : []
  return subjects.map((subject) => {
    const at = others.indexOf(subject)
    return at < 0 ? recordShape(bareElement(subject.element)) : laidOut[at]
  })
}

async function paintLaidOut(subjects: Subject[], pictures: CanvasPictures): Promise<(Recording | undefined)[]> {
  backstage ??= openBackstage()
  const stage = await backstage
  const holder = document.createElement('div')
  Object.assign(holder.style, { color: ink, direction: 'ltr', textAlign: 'left', position: 'absolute' })
  stage.append(holder)
  const root = createRoot(holder)
  const picturesOf = pictures.begin()
  const own = subjects.map(({ element }) => picturesOf(element.id))
  try {
    flushSync(() =>
      root.render(
        subjects.map(({ element, members }) => (
          <div
            key={element.id}
            className="absolute top-0 left-0"
            style={{ width: element.width, height: element.height }}
          >
            <DrawnElements elements={[bareElement(element)]} members={members} />
          </div>
        )),
      ),
    )
    await settle(holder, own)
    const paintings: (Recording | undefined)[] = []
    for (const [index, node] of Array.from(holder.children).entries()) {
      if (!(node instanceof HTMLElement)) continue
      const { left, top } = node.getBoundingClientRect()
      const { surface, recording } = createCanvasSurface()
      const placeOf = ({ x, y, width, height }: DOMRect) => ({ x: x - left, y: y - top, width, height })
      // One that can't be painted must not keep the others from being seen.
      const isPainted = await paintPage({ root: node, surface, pictures: own[index]!, placeOf }).then(
        () => true,
        (error: unknown) => {
          console.warn('An element could not be drawn:', error)
          return false
        },
      )
      paintings.push(isPainted ? recording : undefined)
    }
    return paintings
  } finally {
    root.unmount()
    holder.remove()
  }
}
