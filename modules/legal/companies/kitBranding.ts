import type { Json } from '~/packages/db/database.types'
import { jsonObject, type JsonObject } from '~/packages/db/jsonObject'
import { fontRolesOf } from '~/shared/brand/brandKits'
import { paletteToBrandColors } from '~/shared/documents/brandStyle'

type Kit = { colors: Json; fonts: Json }

const entriesOf = (list: Json) => (Array.isArray(list) ? list.map((one) => jsonObject(one)) : [])
const word = (value: Json | undefined) => (typeof value === 'string' ? value : undefined)

/** How the papers of a company look that uses a brand kit. */
export function kitBranding({ colors, fonts }: Kit): JsonObject {
  const palette = entriesOf(colors).map(({ hex, role, type, gradient }) => ({
    hex: word(hex),
    role: word(role),
    type: word(type),
    gradient,
  }))
  return { ...paletteToBrandColors(palette), ...fontRolesOf(fonts) }
}
