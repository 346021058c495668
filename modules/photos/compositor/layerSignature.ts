/*
 * Writes what shapes a layer's look into one string, so that looks can be compared as text. The
 * two append functions call each other down through nested values, adding to one shared list of
 * tokens and drawing on one shared budget, which bounds the work on deep trees.
 */
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'

const longText = 64
const inlineList = 16
const nodeBudget = 4000

/** Gives each object a small number that stays the same; nothing has 0. */
export class ObjectIdentityMap {
  private readonly ids = new WeakMap<object, number>()
  private last = 0

  /**
   * Numbers start at 1 and belong to this map, so signatures that contain them compare only if
   * made with the same one. The weak keys keep no object alive.
   */
  idOf(object: object | undefined): number {
    if (!object) return 0
    const known = this.ids.get(object)
    if (known !== undefined) return known
    this.last += 1
    this.ids.set(object, this.last)
    return this.last
  }
}

type Writing = { tokens: string[]; left: number; identity: ObjectIdentityMap }

/**
 * Undefined is not plain: an object holding it is written entry by entry, where it adds no token.
 */
const isPlain = (value: unknown) =>
  value === null ||
  typeof value === 'number' ||
  typeof value === 'boolean' ||
  (typeof value === 'string' && value.length <= longText)

function appendSignatureObject(writing: Writing, key: string, value: object): void {
  const { tokens } = writing
  const isList = Array.isArray(value)
  // Sorted, so that the order in which properties were set makes no difference; lists keep theirs.
  const entries = isList
    ? value.map((entry, at): [string, unknown] => [`${at}`, entry])
    : Object.entries(value).toSorted()
  // Flat objects become one token and cost no budget: bounds may read "bounds:{height=4 width=3
  // x=1 y=2}".
  if (entries.every(([, entry]) => isPlain(entry)) && (!isList || entries.length <= inlineList)) {
    const words = entries.map(([name, entry]) => (isList ? `${entry}` : `${name}=${entry}`)).join(' ')
    tokens.push(isList ? `${key}:[${words}]` : `${key}:{${words}}`)
    return
  }
  // With the budget spent, a nested object is named by its number instead of its contents, so an
  // equal copy of it reads differently.
  if (writing.left <= 0) {
    tokens.push(`${key}:#${writing.identity.idOf(value)}`)
    return
  }
  writing.left -= 1
  tokens.push(`${key}:${isList ? '[' : '{'}`)
  for (const [name, entry] of entries) {
    appendSignatureValue(writing, name, entry)
    if (writing.left <= 0) {
      tokens.push('…')
      break
    }
  }
  tokens.push(isList ? ']' : '}')
}

function appendSignatureValue(writing: Writing, key: string, value: unknown): void {
  if (typeof value === 'string')
    writing.tokens.push(value.length > longText ? `${key}:$${value.length}` : `${key}:${value}`)
  else if (typeof value === 'object' && value !== null) appendSignatureObject(writing, key, value)
  else if (isPlain(value)) writing.tokens.push(`${key}:${JSON.stringify(value)}`)
}

/** What a layer's own look follows from. Its opacity and mode come into play only when it is laid on others. */
export function structuralSignature(layer: PhotoLayer, identity: ObjectIdentityMap): string {
  const { id, type, bounds, rotation, src, srcCrop, cornerRadius, warpCorners, effects, children } = layer
  const { adjustments, psdLayerMask, isMaskFrame, pattern, shapeData, pathData, textData, paintOpacity } = layer
  const place = { type, bounds, rotation, src, srcCrop, cornerRadius, warpCorners, drawnScale: layer.drawnScale }
  // Children go in whole, with their own opacity and mode, as these do change how the group looks.
  const look = {
    ...place,
    effects,
    children,
    adjustments,
    psdLayerMask,
    isMaskFrame,
    shapeData,
    pathData,
    textData,
    pattern,
    paintOpacity,
  }
  const writing = { tokens: [], left: nodeBudget, identity }
  appendSignatureObject(writing, id, look)
  return writing.tokens.join(',')
}
