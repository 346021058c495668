import { type Text, text } from '~/packages/core/text'
import { isObject } from '~/packages/db/isObject'

/** Each with the words by which a provider knows it. */
export const products = [
  { id: 'tote', label: text('photos:products.tote', 'Tote bag'), prompt: 'a natural canvas tote bag hanging straight' },
  { id: 'mug', label: text('photos:products.mug', 'Mug'), prompt: 'a white ceramic mug seen from the front' },
  { id: 'shirt', label: text('photos:products.shirt', 'T-shirt'), prompt: 'a plain cotton T-shirt laid flat' },
  { id: 'poster', label: text('photos:products.poster', 'Poster'), prompt: 'a framed poster on a wall' },
  { id: 'box', label: text('photos:products.box', 'Box'), prompt: 'a closed cardboard gift box' },
  { id: 'bottle', label: text('photos:products.bottle', 'Bottle'), prompt: 'a glass bottle with a paper label' },
  { id: 'notebook', label: text('photos:products.notebook', 'Notebook'), prompt: 'a hardcover notebook lying flat' },
  { id: 'card', label: text('photos:products.card', 'Business card'), prompt: 'a thick business card on a table' },
  { id: 'phone', label: text('photos:products.phone', 'Phone'), prompt: 'a smartphone that shows it on its screen' },
  { id: 'cushion', label: text('photos:products.cushion', 'Cushion'), prompt: 'a square linen cushion' },
] as const satisfies { id: string; label: Text; prompt: string }[]

export type Product = (typeof products)[number]

export const sceneStyles = ['studio', 'lifestyle', 'editorial', 'minimal'] as const
export type SceneStyle = (typeof sceneStyles)[number]

const stylePhrases: Record<SceneStyle, string> = {
  studio: 'clean studio backdrop with soft shadows',
  lifestyle: 'warm lived-in home with natural daylight',
  editorial: 'magazine editorial setting with muted colors',
  minimal: 'plain light background with plenty of empty space',
}

/** What a provider is asked for. */
export function buildMockupPrompt({ prompt }: { prompt: string }, style: SceneStyle, designName = ''): string {
  const name = designName.trim()
  return [
    'Professional product mockup photography,',
    `${prompt},`,
    name ? `featuring "${name}" design,` : 'with professional branded design,',
    `${stylePhrases[style]},`,
    'photorealistic, high detail, commercial product photography style,',
    'studio lighting, 8K quality, sharp focus, no text overlays',
  ].join(' ')
}

/** Where the picture is of which an answer speaks. */
export function extractGeneratedImageUrl(answer: unknown): string | undefined {
  if (!isObject(answer)) return undefined
  const { data, result } = answer
  const places = [answer, Array.isArray(data) ? (data[0] as unknown) : undefined, result].filter(isObject)
  return places.flatMap(({ url, image_url }) => [url, image_url]).find((one): one is string => typeof one === 'string')
}
