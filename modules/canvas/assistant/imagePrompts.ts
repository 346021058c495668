type ChartBrand = { paletteColors: string[]; isDarkBrand: boolean }

/** What is asked for where a picture of a chart is wanted. */
export function buildChartImagePrompt(
  basePrompt: string,
  { paletteColors, isDarkBrand }: ChartBrand,
  brandName?: string,
): string {
  const colors = paletteColors.slice(0, 4).join(', ') || '#1a1a1a, #4a90e2'
  const [tone, background, letters] = isDarkBrand ? ['dark', '#1a1a1a', '#ffffff'] : ['light', '#ffffff', '#1a1a1a']
  return [
    basePrompt,
    `— ${brandName ? `${brandName} ` : ''}branded data visualization chart`,
    `— use these exact brand colors for data series: ${colors}`,
    `— clean ${tone} background (${background})`,
    `— axis labels and title in ${letters}`,
    '— minimal grid lines, professional typography',
    '— no 3D effects, flat modern chart design',
    '— high contrast, readable at any size',
  ].join(', ')
}

type StickerSpec = {
  generationPrompt: string
  dominantColors?: string[]
  style?: string
  shape?: string
  hasShadow?: boolean
  hasOutline?: boolean
}

/** The same for a sticker. Long wishes say all themselves. */
export function buildStickerPrompt(spec: StickerSpec, brandColors?: string[]): string {
  const { generationPrompt, dominantColors = [], style, shape, hasShadow, hasOutline } = spec
  const colors = brandColors?.slice(0, 2) ?? dominantColors
  const looks = [
    colors.length > 0 && `colors: ${colors.join(', ')}`,
    style && `${style} illustration style`,
    shape && shape !== 'abstract' && `${shape} composition`,
  ]
  return [
    generationPrompt,
    ...(generationPrompt.length < 60 ? looks : []),
    hasShadow && 'with a subtle drop shadow',
    hasOutline && 'with a clean outline stroke',
    'transparent background, isolated object on white, PNG sticker, no background clutter, no scene',
  ]
    .filter(Boolean)
    .join(', ')
}
