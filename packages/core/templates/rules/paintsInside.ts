import { isObject } from '~/packages/db/isObject'
import type { WrittenFields } from './elementActs'

/** Tables and charts keep their words and their colors in one value. */
const mixed = ['tableConfig', 'chartConfig']

const isOfLook = (name: string) => /color|fontWeight|^header(Row|Column)$|stylePreset/i.test(name)

/** All that a value says of its look, wherever it stands in it. */
function looksIn(value: unknown, name = ''): string[] {
  if (Array.isArray(value)) return value.flatMap((one) => looksIn(one, name))
  if (isObject(value)) return Object.entries(value).flatMap(([inner, one]) => looksIn(one, inner))
  return value !== undefined && value !== null && isOfLook(name) ? [`${name} ${JSON.stringify(value)}`] : []
}

/** Whether a table or chart gets a look that nothing in it had: new rows take that of the others. */
export const paintsInside = (element: WrittenFields, patch: WrittenFields): boolean =>
  mixed.some((field) => {
    if (!patch[field]) return false
    const known = new Set(looksIn(element[field]))
    return looksIn(patch[field]).some((look) => !known.has(look))
  })
