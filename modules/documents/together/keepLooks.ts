import { ContentFormat, createID, type ID, isDeleted, type Transaction, XmlText } from 'yjs'
import type { Copied } from './copies'
import { lookOf } from './mendLines'
import type { Look, Places } from './placeWords'
import type { DeleteSet, Standing } from './sharedLines'

type Looked = { id: ID; length: number; look: Look }

/** How letters look that were given another look here, while a colleague wrote their line anew as they knew it. */
export function findLooks(
  arrived: Copied[],
  { deleteSet }: Transaction,
  meant: DeleteSet,
  isOwn: (client: number) => boolean,
  { itemOf }: Places,
): Looked[] {
  const stood: Standing = (item) => !item.deleted || isDeleted(deleteSet, item.id)
  const changed = new Map<XmlText, string[]>()
  const changedIn = (text: XmlText): string[] => {
    const known = changed.get(text)
    if (known) return known
    const keys: string[] = []
    for (let item = text._start; item; item = item.right)
      if (item.content instanceof ContentFormat && isOwn(item.id.client) && stood(item) && !isDeleted(meant, item.id))
        keys.push(item.content.key)
    changed.set(text, keys)
    return keys
  }
  const looked: Looked[] = []
  for (const { from, to, length } of arrived)
    for (let offset = 0, step = 1; offset < length; offset += step) {
      const clock = from.clock + offset
      const item = itemOf(createID(from.client, clock))
      step = item ? Math.min(length - offset, item.id.clock + item.length - clock) : 1
      const keys = item?.parent instanceof XmlText ? changedIn(item.parent) : []
      if (!item || keys.length === 0) continue
      const all = lookOf(item, item, stood)
      const look = Object.fromEntries(keys.map((key) => [key, all[key] ?? null]))
      looked.push({ id: createID(to.client, to.clock + offset), length: step, look })
    }
  return looked
}

/** Gives letters that look, each where it stands now. */
export function putLooks(looked: Looked[], { itemOf, beside }: Places): void {
  for (const { id, length, look } of looked)
    for (let offset = 0, step = 1; offset < length; offset += step) {
      const letter = createID(id.client, id.clock + offset)
      const item = itemOf(letter)
      step = item ? Math.min(length - offset, item.id.clock + item.length - letter.clock) : 1
      const spot = item && !item.deleted ? beside(letter, true) : undefined
      spot?.text.format(spot.index, step, look)
    }
}
