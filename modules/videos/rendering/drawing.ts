import type { RenderContext } from '~/modules/videos/effects/renderCanvas'

type Size = { width: number; height: number }

const turn = (degrees: string) => (Number.parseFloat(degrees) * Math.PI) / 180

/** Moves what follows as a flat style does, around the middle of a box that begins at 0, 0. */
export function transformAs(context: RenderContext, transform: string | undefined, { width, height }: Size): void {
  if (!transform) return
  const length = (value = '0', of: number) =>
    value.trim().endsWith('%') ? (Number.parseFloat(value) / 100) * of : Number.parseFloat(value)
  context.translate(width / 2, height / 2)
  for (const [, name, values = ''] of transform.matchAll(/(\w+)\(([^)]*)\)/g)) {
    const [first = '0', second] = values.split(',')
    if (name === 'translate') context.translate(length(first, width), length(second, height))
    else if (name === 'translateX') context.translate(length(first, width), 0)
    else if (name === 'scale') context.scale(Number(first), Number(second ?? first))
    else if (name === 'rotate') context.rotate(turn(first))
  }
  context.translate(-width / 2, -height / 2)
}

/** Leaves out what an `inset(…)` cuts off a box. */
export function clipAs(context: RenderContext, clipPath: string | undefined, { width, height }: Size): void {
  const cuts = /inset\(([^)]*)\)/.exec(clipPath ?? '')?.[1]?.split(/\s+/)
  if (!cuts) return
  const [top = 0, right = 0, bottom = 0, left = 0] = cuts.map((cut) => Number.parseFloat(cut) / 100)
  context.beginPath()
  context.rect(left * width, top * height, width * (1 - left - right), height * (1 - top - bottom))
  context.clip()
}

/** The same filter on a picture of another size. */
export const scaledFilter = (filter: string | undefined, scale: number): string =>
  (filter ?? '').replace(/blur\(([\d.]+)px\)/g, (_, radius: string) => `blur(${Number(radius) * scale}px)`)
