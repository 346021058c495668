import { brandColorsOf, gradientCss } from '~/packages/core/brand/brandKitEdits'
import type { Json } from '~/packages/db/database.types'

/** The colours of a kit or a palette side by side. */
export const PalettePreview = ({ data }: { data: Json }) => (
  <span className="flex h-8 w-48 max-w-full overflow-hidden rounded-md ring-1 ring-border">
    {brandColorsOf(data).map((color, place) => (
      <span
        key={`${color.id} ${place}`}
        title={color.name || color.hex}
        style={{ background: color.type === 'gradient' ? gradientCss(color) : color.hex }}
        className="flex-1"
      />
    ))}
  </span>
)
