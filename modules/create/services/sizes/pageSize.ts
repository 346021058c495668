import { digitsOf, fromPx, type MeasurementUnit, toPx } from '~/packages/core/documents/measurementUnit'
import { text, type Text } from '~/packages/core/text'

/** A size as somebody thinks of it: 8.5 inches stay 8.5. */
export type PageSize = { width: number; height: number; unit: MeasurementUnit }

export type CustomSize = PageSize & { id: string; label: string; source: string; created_by: string | null }

/** Only pixels are whole. */
const whole = (value: number, unit: MeasurementUnit) => (unit === 'px' ? Math.round(value) : Number(value.toFixed(4)))

/** The same page in another unit. */
export const inUnit = ({ width, height, unit }: PageSize, next: MeasurementUnit): PageSize =>
  unit === next
    ? { width, height, unit }
    : {
        width: whole(fromPx(toPx(width, unit), next), next),
        height: whole(fromPx(toPx(height, unit), next), next),
        unit: next,
      }

export const isSameSize = (one: PageSize, other: PageSize): boolean =>
  one.unit === other.unit && one.width === other.width && one.height === other.height

/** What is kept of a size. */
export const roundedSize = ({ width, height, unit }: PageSize): PageSize => ({
  width: whole(width, unit),
  height: whole(height, unit),
  unit,
})

const mostPixels = 20_000

/** Whether a page can have it: neither nothing, nor more than a design holds. */
export const isPossibleSize = ({ width, height, unit }: PageSize): boolean =>
  [width, height].every((length) => {
    const pixels = Math.round(toPx(length, unit))
    return pixels >= 1 && pixels <= mostPixels
  })

export function writeSize({ width, height, unit }: PageSize, language: string): string {
  const number = new Intl.NumberFormat(language, { maximumFractionDigits: digitsOf[unit], useGrouping: false })
  return `${number.format(width)} × ${number.format(height)} ${unit}`
}

/** The address of an editor that begins with a page of this size. */
export function beginWithSize(href: string, { width, height, unit }: PageSize): string {
  const [path = '', query] = href.split('?')
  const search = new URLSearchParams(query)
  search.delete('preset')
  search.set('w', String(width))
  search.set('h', String(height))
  if (unit !== 'px') search.set('unit', unit)
  return `${path}?${search}`
}

export type PresetSize = PageSize & { key: string; name: Text }

const preset = (name: Text, width: number, height: number, unit: MeasurementUnit = 'px'): PresetSize => ({
  key: name.key,
  name,
  width,
  height,
  unit,
})

/** Those that people begin with most, by kind. Kinds that are not here have no size of their own. */
export const presetSizes: Record<string, PresetSize[] | undefined> = {
  design: [
    preset(text('projects:sizes.square', 'Square post'), 1080, 1080),
    preset(text('projects:sizes.portrait', 'Portrait post'), 1080, 1350),
    preset(text('projects:sizes.story', 'Story'), 1080, 1920),
    preset(text('projects:sizes.banner', 'Banner'), 1200, 628),
    preset(text('projects:sizes.a4', 'A4'), 210, 297, 'mm'),
    preset(text('projects:sizes.a5', 'A5'), 148, 210, 'mm'),
    preset(text('projects:sizes.card', 'Business card'), 85, 55, 'mm'),
    preset(text('projects:sizes.letter', 'US Letter'), 8.5, 11, 'in'),
    preset(text('projects:sizes.poster', 'Poster, A3'), 297, 420, 'mm'),
  ],
  presentation: [
    preset(text('projects:sizes.wide', 'Wide'), 1920, 1080),
    preset(text('projects:sizes.classic', 'Classic'), 1440, 1080),
  ],
}
