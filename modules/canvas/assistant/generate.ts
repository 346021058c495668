import { AiProvider } from '~/modules/create/services/ai/AiProvider'
import { isObject } from '~/packages/db/isObject'
import { pickLogoForBackground } from '~/shared/brand/brandLogos'
import { reasonOf } from '~/modules/canvas/editor/permissions/tellRestriction'
import { replyObject } from '~/packages/core/ai/replyObject'
import { unlessNoProvider } from '~/packages/core/ai/unlessNoProvider'
import { contrastOf } from '~/packages/core/brand/brandTheme'
import { translations } from '~/packages/core/translations'
import { brandChartColors } from '~/shared/drawing/elements/chart/brandChartColors'
import { chartKinds } from '~/shared/drawing/elements/chart/chartConfig'
import { withChart } from '~/shared/drawing/elements/chart/withChart'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { searchStockVideo } from '~/shared/drawing/panels/stockData'
import { isPathData } from './editFields'
import { detectImageSource, type GeneratedKind } from './generationTypes'
import { parseGradientAnswer } from './gradients'
import { buildChartImagePrompt, buildStickerPrompt } from './imagePrompts'
import { extractStockQueries, fetchStockPhotoForAI, generateDesignImage } from './mediaSources'
import { resultActions } from './messages'
import { findBrandPicture } from './pictures'
import { stylePromptOf } from './styleReference'
import { type Answer, askModel, type Wish } from './wish'

const { t } = translations
const alone = { isForCompany: false, max_tokens: 1000 }

const gradientExpert = `You are a gradient design expert. Return ONLY a valid CSS gradient (linear-gradient or radial-gradient) with the exact syntax. Example: linear-gradient(135deg, #667eea 0%, #764ba2 50%, #f093fb 100%). Always include at least 2 color stops with percentages. Write colors as hex.`
const ofBrand = (colors: string[]) =>
  colors.length > 0
    ? ` IMPORTANT: Build the gradient using ONLY these Brand Hub colors: ${colors.join(', ')}. You may blend between them or add tints and shades, but the dominant hues must come from the palette. Do NOT invent new colors.`
    : ''

/** A gradient, or what the model said in its place. */
export async function generateGradient(wish: Wish): Promise<Answer> {
  const system = gradientExpert + ofBrand(wish.brand.colors.map(({ value }) => value))
  const said = await askModel(wish, { system, lines: [wish.request], ...alone })
  const generatedGradient = parseGradientAnswer(said)
  if (!generatedGradient) return { content: said }
  const content = t('editor:aiAssistant.hereGradient', "Here's a gradient I created for you:")
  return { content, generatedGradient, actions: resultActions() }
}

const pathExpert = `You are an SVG path expert creating a single path. Return ONLY the d attribute value for an SVG path element, nothing else. The path should fit within a 100x100 viewBox. Use curves and smooth lines. Example output: M50 10 L90 90 L10 90 Z`

export async function generateShape(wish: Wish): Promise<Answer> {
  const path = (await askModel(wish, { system: pathExpert, lines: [wish.request], ...alone })).trim()
  if (!isPathData(path)) {
    const content = t(
      'editor:aiAssistant.shapeFailed',
      "I couldn't generate that shape. Try describing it differently.",
    )
    return { content }
  }
  const [color] = wish.brand.colors
  const shape: CanvasElement = {
    id: `path-${Date.now()}`,
    type: 'svg-path',
    x: 100,
    y: 100,
    width: 100,
    height: 100,
    rotation: 0,
    opacity: 1,
    locked: false,
    visible: true,
    name: 'AI Shape',
    zIndex: 0,
    fill: color?.value ?? '#3b82f6',
    stroke: 'transparent',
    strokeWidth: 0,
    svgPathData: path,
    svgViewBox: '0 0 100 100',
  }
  return {
    content: t('editor:aiAssistant.hereShape', "Here's your shape:"),
    generatedElements: [shape],
    actions: resultActions(),
  }
}

const withStyle = ({ request, subject, references }: Wish) =>
  [subject || request, ...references.map(stylePromptOf)].filter(Boolean).join(', ')

async function drawnPicture(wish: Wish, prompt = withStyle(wish), removeBackground = false): Promise<Answer> {
  const { design } = wish.editor
  const [chosen, ...others] = design.state.get().selectedIds.flatMap((id) => design.store.find(id) ?? [])
  // It often takes the place of the chosen one.
  const isPlace = chosen && !others.length && ['image', 'clip-frame'].includes(chosen.type)
  const size = isPlace ? `${chosen.width ?? 1}x${chosen.height ?? 1}` : undefined
  const { url, storageKey } = await generateDesignImage({ prompt, size, removeBackground, signal: wish.signal })
  const content = t('editor:aiAssistant.hereImage', 'Here’s your image:')
  return { content, generatedImage: url, storageKey, actions: resultActions() }
}

async function picture(wish: Wish): Promise<Answer> {
  const { editor, request, subject } = wish
  const source = detectImageSource(request)
  const mayUseStock = editor.designPermissions.canUse('stock_image')
  if (source === 'generate' || (source === 'stock' && !mayUseStock)) return drawnPicture(wish)
  const found = source === 'brand' ? await findBrandPicture(wish) : await fetchStockPhotoForAI(subject || request)
  wish.signal.throwIfAborted()
  if (found) {
    const content =
      source === 'brand'
        ? t('editor:aiAssistant.hereBrand', 'From your brand:')
        : t('editor:aiAssistant.hereStock', 'Here’s a stock photo:')
    return { content, generatedImage: found.url, storageKey: found.storageKey, actions: resultActions() }
  }
  if (source === 'brand') {
    return {
      content: t(
        'editor:aiAssistant.noBrandPicture',
        'Your brand has no image with that name. Ask for a new one with “Draw …”, or for a stock photo.',
      ),
    }
  }
  const drawn = await unlessNoProvider(drawnPicture(wish))
  return drawn ?? { content: t('editor:aiAssistant.noPhoto', 'No stock photo shows that. Try other words.') }
}

async function logo(wish: Wish): Promise<Answer> {
  const { editor, request, brand } = wish
  const ground = editor.design.store.page(editor.design.state.get().pageId)?.background?.color
  const own = detectImageSource(request) === 'generate' ? undefined : pickLogoForBackground(brand.logos, ground)
  if (own) {
    const content = t('editor:aiAssistant.hereLogo', 'Here’s the logo of your brand:')
    return { content, generatedImage: own.url, storageKey: own.storageKey, actions: resultActions() }
  }
  const colors = brand.colors.slice(0, 3).map(({ value }) => value)
  const words = `${request}, flat vector logo, simple, isolated on white${colors.length > 0 ? `, colors: ${colors.join(', ')}` : ''}`
  return drawnPicture(wish, words, true)
}

async function film(wish: Wish): Promise<Answer> {
  const { editor, request, subject, signal } = wish
  const content = t('editor:aiAssistant.hereVideo', 'Here’s your video:')
  if (detectImageSource(request) === 'generate') {
    const { videoUrl } = await AiProvider.generateVideo({ prompt: subject || request, signal })
    return { content, generatedVideo: videoUrl, actions: resultActions() }
  }
  if (!editor.designPermissions.canUse('stock_image')) return { content: reasonOf({ source: 'stock_image' }) }
  for (const query of extractStockQueries(subject || request)) {
    // oxlint-disable-next-line no-await-in-loop -- fewer words only where more find nothing
    const found = await searchStockVideo(query)
    signal.throwIfAborted()
    if (found)
      return { content, generatedVideo: found.src, posterAddress: found.thumbnailSrc, actions: resultActions() }
  }
  return { content: t('editor:aiAssistant.noFilm', 'No stock video shows that. Try other words.') }
}

const chartExpert = `You turn words into the numbers of a chart. Answer with one JSON object and nothing else: {"kind": "column" | "bar" | "line" | "area" | "pie" | "donut", "title": "", "rows": [["", "name of the series"], ["label", "12"]]}. Take the numbers exactly as they were given.`

/** Given numbers become a chart that can be changed. A drawn one would get them wrong. */
async function chart(wish: Wish): Promise<Answer> {
  const { request, brand, brandName } = wish
  const colors = brand.colors.map(({ value }) => value)
  if ((request.match(/\d+/g)?.length ?? 0) < 2) {
    const ground = brand.colors.find(({ role }) => role === 'background')?.value ?? '#ffffff'
    const looks = { paletteColors: colors, isDarkBrand: contrastOf(ground, '#ffffff') > 7 }
    return drawnPicture(wish, buildChartImagePrompt(request, looks, brandName))
  }
  const { kind, title, rows } = replyObject(await askModel(wish, { system: chartExpert, lines: [request], ...alone }))
  const cells = (Array.isArray(rows) ? rows : []).filter(Array.isArray).map((row) => row.slice(0, 12).map(String))
  if (cells.length < 2)
    return { content: t('editor:aiAssistant.noNumbers', 'Say which numbers the chart should show.') }
  const size = { width: 480, height: 320 }
  const config = {
    kind: chartKinds.find((one) => one === kind) ?? 'column',
    rows: cells.slice(0, 40),
    colors: brandChartColors(colors),
  }
  const element: CanvasElement = {
    id: crypto.randomUUID(),
    type: 'chart',
    name: typeof title === 'string' && title ? title.slice(0, 80) : t('editor:chart.title', 'Chart'),
    ...size,
    ...withChart(size, config),
  }
  const content = t('editor:aiAssistant.hereChart', 'Here’s your chart:')
  return { content, generatedElements: [element], actions: resultActions() }
}

async function sticker(wish: Wish): Promise<Answer> {
  const colors = wish.brand.colors.map(({ value }) => value)
  const spec = { generationPrompt: withStyle(wish), hasOutline: true }
  return drawnPicture(wish, buildStickerPrompt(spec, colors.length > 0 ? colors : undefined), true)
}

const makers: Record<GeneratedKind, (wish: Wish) => Promise<Answer>> = {
  gradient: generateGradient,
  shape: generateShape,
  image: picture,
  logo,
  video: film,
  chart,
  sticker,
}

export const generate = async (kind: GeneratedKind, wish: Wish): Promise<Answer> => ({
  ...(await makers[kind](wish)),
  generationType: kind,
})

const kindNames: Record<string, GeneratedKind> = { photo: 'image', picture: 'image', film: 'video' }

/** What a model understood as a wish for something new. */
export function wantedKind(make: unknown): { kind: GeneratedKind; prompt: string } | undefined {
  if (!isObject(make) || typeof make.kind !== 'string') return undefined
  const kind = kindNames[make.kind] ?? (Object.keys(makers) as GeneratedKind[]).find((one) => one === make.kind)
  return kind && { kind, prompt: typeof make.prompt === 'string' ? make.prompt : '' }
}
