import type { Json } from '~/packages/db/database.types'

/** An element as designs store it, before it has an id; members lie within their container. */
export type Drawn = {
  type: string
  x: number
  y: number
  width: number
  height: number
  members?: Drawn[]
  [field: string]: Json | undefined
}

export type DrawnPage = {
  name: string
  width: number
  height: number
  background: { type: 'color'; color: string }
  elements: Drawn[]
}

type StoredElement = { id: string; type: string; [field: string]: Json | undefined }

export const colors = {
  pine: '#33483f',
  terracotta: '#b9563a',
  ember: '#dd7343',
  ochre: '#c8913a',
  cobalt: '#31558c',
  celadon: '#9fb8b2',
  sand: '#ecdcc6',
  chalk: '#f4ead9',
}

const box = (x: number, y: number, width: number, height: number) => ({ x, y, width, height })

export const rectangle = (x: number, y: number, width: number, height: number, fill: string, more = {}): Drawn => ({
  type: 'rectangle',
  name: 'Rectangle',
  ...box(x, y, width, height),
  fill,
  ...more,
})

export const circle = (centreX: number, centreY: number, radius: number, fill: string, more = {}): Drawn => ({
  type: 'circle',
  name: 'Circle',
  ...box(centreX - radius, centreY - radius, radius * 2, radius * 2),
  fill,
  ...more,
})

export const line = (x: number, y: number, width: number, fill: string): Drawn => ({
  ...rectangle(x, y, width, 2, fill),
  name: 'Line',
})

type Lettering = {
  size: number
  fill: string
  weight?: string
  align?: string
  family?: string
  height?: number
  [field: string]: Json | undefined
}

/** Text in Golos Text, or in the font of headlines from 40 pixels on. */
export function text(x: number, y: number, width: number, words: string, lettering: Lettering): Drawn {
  const { size, fill, weight = '400', align = 'left', family, height, ...more } = lettering
  const lineHeight = size >= 40 ? 1.04 : 1.4
  const isHeadline = size >= 40
  return {
    type: 'text',
    name: words.split('\n')[0]?.slice(0, 40),
    ...box(x, y, width, height ?? Math.ceil(size * lineHeight * words.split('\n').length)),
    text: words,
    fontFamily: family ?? (isHeadline ? 'Funnel Display' : 'Golos Text'),
    fontSize: size,
    fontWeight: weight,
    fill,
    lineHeight,
    textAlign: align,
    ...(isHeadline && { letterSpacing: -0.027 }),
    ...more,
  }
}

export const group = (name: string, x: number, y: number, width: number, height: number, members: Drawn[]): Drawn => ({
  type: 'group',
  name,
  ...box(x, y, width, height),
  members,
})

function flatten(drawn: Drawn[], prefix: string, parentId?: string): StoredElement[] {
  return drawn.flatMap(({ members, ...fields }, index) => {
    const id = `${prefix}-${index + 1}`
    const inner = members && flatten(members, id, id)
    const children = inner?.filter((element) => element.parentId === id).map((element) => element.id)
    return [{ id, ...fields, ...(parentId && { parentId }), ...(children && { children }) }, ...(inner ?? [])]
  })
}

/** The pages as a design keeps them: one flat list of elements each, with ids that stay the same at every start. */
export function storedPages(design: string, pages: DrawnPage[]) {
  return pages.map(({ elements, background, ...page }, index) => {
    const id = `${design}-${index + 1}`
    return { id, ...page, background: { id: `${id}-ground`, ...background }, elements: flatten(elements, id) }
  })
}
