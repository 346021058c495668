import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { createCanvasSurface, type Recording } from '~/modules/exchange/services/drawn/canvasSurface'
import { paintPage } from '~/modules/exchange/services/drawn/paintPage'
import type { Pictures } from '~/modules/exchange/services/drawn/pictures'
import { openBackstage } from '~/modules/exchange/services/pdf/backstage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { DrawnElements, ink } from '~/shared/drawing/page/StaticPageView'

/** An element with all that lies in it, by the container. */
export type Subject = { element: CanvasElement; members: Map<string, CanvasElement[]> }

/** Where it lies, how it is turned and mixed with what is below is left to whoever shows the painting. */
const atOrigin = (element: CanvasElement): CanvasElement => ({
  ...element,
  x: 0,
  y: 0,
  rotation: undefined,
  scaleX: undefined,
  scaleY: undefined,
  skewX: undefined,
  skewY: undefined,
  opacity: undefined,
  blendMode: undefined,
  visible: undefined,
})

/** A picture or a typeface that takes longer is painted when it has come. */
const patience = 4000
const sleep = (time: number) => new Promise<void>((resolve) => setTimeout(resolve, time))

async function settle(nodes: HTMLElement): Promise<void> {
  const pictures = Array.from(nodes.querySelectorAll('img'), (image) => {
    image.loading = 'eager'
    return image.decode().catch(() => undefined)
  })
  // Asks for the typefaces of all that stands there.
  nodes.getBoundingClientRect()
  if (pictures.length > 0) {
    await Promise.race([Promise.all(pictures), sleep(patience)])
    // Where a picture lies may only be known now: let it be placed.
    await sleep(0)
    flushSync(() => undefined)
  }
  if (document.fonts.status === 'loading') await Promise.race([document.fonts.ready, sleep(patience)])
}

let backstage: Promise<HTMLElement> | undefined

/** Elements as the browser lays them out, each to be drawn at any size: the same drawing as on every other page. */
export async function paintElements(subjects: Subject[], pictures: Pictures): Promise<(Recording | undefined)[]> {
  backstage ??= openBackstage()
  const stage = await backstage
  const holder = document.createElement('div')
  Object.assign(holder.style, { color: ink, direction: 'ltr', textAlign: 'left', position: 'absolute' })
  stage.append(holder)
  const root = createRoot(holder)
  try {
    flushSync(() =>
      root.render(
        subjects.map(({ element, members }) => (
          <div
            key={element.id}
            className="absolute top-0 left-0"
            style={{ width: element.width, height: element.height }}
          >
            <DrawnElements elements={[atOrigin(element)]} members={members} />
          </div>
        )),
      ),
    )
    await settle(holder)
    const paintings: (Recording | undefined)[] = []
    for (const node of Array.from(holder.children)) {
      if (!(node instanceof HTMLElement)) continue
      const { left, top } = node.getBoundingClientRect()
      const { surface, recording } = createCanvasSurface()
      const placeOf = ({ x, y, width, height }: DOMRect) => ({ x: x - left, y: y - top, width, height })
      // One that can't be painted must not keep the others from being seen.
      const isPainted = await paintPage({ root: node, surface, pictures, placeOf }).then(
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
