import { text, type Text } from '~/packages/core/text'

type Size = { width: number; height: number }

const longestSide = 20_000

const sizes: Record<string, Size | undefined> = {
  slides: { width: 1920, height: 1080 },
  social: { width: 1080, height: 1080 },
  // It has no edge: this says only how large new things are.
  whiteboard: { width: 1920, height: 1080 },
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
}

function lengthOf(value: string | null): number | undefined {
  const length = Math.round(Number(value))
  return length > 0 && length <= longestSide ? length : undefined
}

/** The kind, the size and the first name of the design that an address asks for. */
export function newDesignFor(search: URLSearchParams): Size & Product {
  const product = search.get('product') ?? ''
  const preset = sizes[product] ?? sizes[search.get('preset') ?? ''] ?? { width: 1080, height: 1350 }
  const size = { width: lengthOf(search.get('w')) ?? preset.width, height: lengthOf(search.get('h')) ?? preset.height }
  return { ...size, ...(products[product] ?? { name: text('projects:untitledDesign', 'Untitled design') }) }
}
