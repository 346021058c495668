import { dpi, type MeasurementUnit, measurementUnits, toPx } from '~/packages/core/documents/measurementUnit'
import { text, type Text } from '~/packages/core/text'
import { openCanvas } from '~/shared/drawing/stored/pagesOf'

type Size = { width: number; height: number }

const longestSide = 20_000

const sizes: Record<string, Size | undefined> = {
  slides: { width: 1920, height: 1080 },
  social: { width: 1080, height: 1080 },
  // It has no edge: this says only how large new things are.
  whiteboard: { width: 1920, height: 1080 },
  quellis: { width: 1440, height: 900 },
}

type Product = { product_mode?: string; name: Text }

const products: Record<string, Product | undefined> = {
  slides: {
    product_mode: 'presentation',
    name: text('projects:untitledPresentation', 'Untitled presentation'),
  },
  whiteboard: {
    product_mode: 'whiteboard',
    name: text('projects:untitledWhiteboard', 'Untitled whiteboard'),
  },
  quellis: {
    product_mode: openCanvas,
    name: text('projects:untitledCanvas', 'Untitled canvas'),
  },
}

function lengthOf(value: string | null, unit: MeasurementUnit): number | undefined {
  const length = Math.round(toPx(Number(value), unit))
  return length > 0 && length <= longestSide ? length : undefined
}

/** The house or flat for which a listing site opens a new design. */
export function propertyIn(search: URLSearchParams): { search_params?: object[] } {
  const [search_key, search_term] = [search.get('search_key'), search.get('search_term')]
  return search_key && search_term ? { search_params: [{ search_key, search_term }] } : {}
}

/** Whether the address names what a design begins with: who came by that has asked for one, and gets it stored at once. */
export const beginsWithContent = (search: URLSearchParams): boolean =>
  search.has('from') || search.has('from_template') || search.get('mode') === 'template'

/** The kind, the size and the first name of the design that an address asks for. What has a unit is known by it later. */
export function newDesignFor(search: URLSearchParams) {
  const product = search.get('product') ?? ''
  const preset = sizes[product] ?? sizes[search.get('preset') ?? ''] ?? { width: 1080, height: 1350 }
  const unit = measurementUnits.find((one) => one === search.get('unit')) ?? 'px'
  const size: Size = {
    width: lengthOf(search.get('w'), unit) ?? preset.width,
    height: lengthOf(search.get('h'), unit) ?? preset.height,
  }
  const designMetadata = unit === 'px' ? undefined : { source_px_per_inch: dpi, source_unit: unit }
  const { name, product_mode }: Product = products[product] ?? {
    name: text('projects:untitledDesign', 'Untitled design'),
  }
  return { size, designMetadata, name, product_mode }
}
