import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { paintOf } from './things'

/** The colours of a palette side by side; in a small place the first six. */
export function PaletteStripes({ colors, isSmall }: { colors: Json; isSmall?: boolean }) {
  const all = Array.isArray(colors) ? colors : []
  return (
    <span className="flex size-full">
      {(isSmall ? all.slice(0, 6) : all).map((color, index) => {
        const { name, hex } = jsonObject(color)
        return (
          <span
            // oxlint-disable-next-line react/no-array-index-key -- a palette may hold a colour twice
            key={index}
            title={isSmall ? undefined : jsonText(name) || jsonText(hex)}
            style={{ background: paintOf(color) }}
            className="min-w-0 flex-1"
          />
        )
      })}
    </span>
  )
}
