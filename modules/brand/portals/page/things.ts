import type { PortalThing } from '~/packages/core/portals/portal'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

const positionOf = (stop: Json) => Number(jsonObject(stop).position) || 0

/** How one colour of a palette is painted: plain, or as its gradient with the stops in their places. */
export function paintOf(color: Json): string {
  const { hex, value, type, gradientType, angle, stops } = jsonObject(color)
  if (type !== 'gradient' || !Array.isArray(stops) || stops.length === 0)
    return jsonText(hex) || jsonText(value) || '#ccc'
  const parts = stops
    .toSorted((one, other) => positionOf(one) - positionOf(other))
    .map((stop) => `${jsonText(jsonObject(stop).color)} ${positionOf(stop)}%`)
  return gradientType === 'radial'
    ? `radial-gradient(circle, ${parts.join(', ')})`
    : `linear-gradient(${typeof angle === 'number' ? angle : 90}deg, ${parts.join(', ')})`
}

/** What can be taken along as a file. */
export const isFile = ({ kind, colors, type }: PortalThing): boolean =>
  kind === 'file' || (kind === 'brand' && !colors && type !== 'text')
