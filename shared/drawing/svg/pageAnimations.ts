import type { CanvasElement } from '~/shared/drawing/page/element'
import type { AnimationKind, Direction } from '~/shared/drawing/motion/animationState'
import { type ElementAnimation, usualDuration } from '~/shared/drawing/motion/elementAnimation'
import type { DesignMetadata } from '~/shared/drawing/stored/design'

/** By the words in the names that older movements have. */
const kinds: [RegExp, AnimationKind][] = [
  [/light.?speed/i, 'lightSpeed'],
  [/slide|pan|drift|move/i, 'slide'],
  [/rise|float/i, 'rise'],
  [/zoom|pop|scale|grow/i, 'zoom'],
  [/wipe|reveal/i, 'wipe'],
  [/bounce|tumble|drop/i, 'bounce'],
  [/flip/i, 'flip'],
  [/rotat|spin/i, 'rotate'],
  [/roll/i, 'roll'],
  [/blur/i, 'blur'],
]
const directions: [RegExp, Direction][] = [
  [/left/i, 'left'],
  [/right/i, 'right'],
  [/up|top/i, 'up'],
  [/down|bottom/i, 'down'],
]

/** Older designs give times in seconds, newer ones in milliseconds. */
const inMilliseconds = (time: number) => (time <= 60 ? time * 1000 : time)
const step = 100

type Times = { inOutDuration?: number; pageDuration?: number }

/** The elements of a page come in one after the other, all of them while the page is seen. */
function animationOf(name: string, { inOutDuration, pageDuration }: Times, index: number): ElementAnimation {
  const duration = inOutDuration ? inMilliseconds(inOutDuration) : usualDuration
  const latest = pageDuration ? Math.max(0, inMilliseconds(pageDuration) - duration) : Infinity
  const direction = directions.find(([word]) => word.test(name))?.[1]
  return {
    type: kinds.find(([word]) => word.test(name))?.[1] ?? 'fade',
    ...(direction && { direction }),
    duration,
    delay: Math.min(index * step, latest),
  }
}

/** Gives elements the movements that a design knows beside its pages, by the keys of these or in their order. */
export function applyPageAnimations<Page extends { elements: CanvasElement[] }>(
  pages: Page[],
  metadata: Pick<DesignMetadata, 'animation'> | undefined,
  keys?: Map<number, string>,
): Page[] {
  const entries = metadata?.animation?.pages ?? {}
  const inOrder = Object.values(entries)
  return pages.map((page, place) => {
    const entry = entries[keys?.get(place) ?? ''] ?? inOrder[place]
    const names = entry?.elementAnimations
    if (!entry || !names || !Object.keys(names).length) return page
    let index = 0
    const elements = page.elements.map((element) => {
      const name = names[element.id]
      return name && name !== 'no_animation' ? { ...element, animation: animationOf(name, entry, index++) } : element
    })
    return { ...page, elements }
  })
}
