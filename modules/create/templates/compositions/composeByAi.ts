import * as v from 'valibot'
import { createAIGatewayClient } from '~/packages/core/ai/aiGatewayClient'
import { usualModels } from '~/packages/core/ai/chatStyles'
import { replyObject } from '~/packages/core/ai/replyObject'
import { unlessNoProvider } from '~/packages/core/ai/unlessNoProvider'
import { contrastOf, ensureContrast, readableOn } from '~/packages/core/brand/brandTheme'
import { parseCssColor } from '~/packages/core/brand/parseCssColor'
import {
  badgeOf,
  type ComposedBrand,
  type ComposedWish,
  fontsOfBrand,
  logoOn,
  schemeOn,
  socialOf,
} from './composeByRule'
import { alignments, compositionLayouts, type CompositionPreview, textSizes } from './compositionPreview'

const system = `You lay out designs for a company. You get JSON with what is asked for, the size of the page, and the company's name and colours.
Answer only with JSON {"compositions": [...]}: three of them, each with another "layout" of the list that you get.
Each has "headline" (at most 60 letters), and where it helps "subheadline", "bodyText" and "cta" (at most 20 letters); "contentAlignment" (left, center, right), "headlineSize" and "bodySize" (small, medium, large, xlarge), "ctaStyle" (filled, outline, pill, text), "background" (one of the colours).
"testimonial" also takes "authorName" and "authorTitle", "stat-highlight" takes "statPrefix", "statNumber", "statSuffix" and "statLabel".
For "ai-composition" you may place all by yourself in "elements": "type" (text, rectangle, circle, logo), "x", "y", "width", "height" as percent of the page, "zIndex", for texts "text", "role" (headline, body), "fontSize" on a page whose shorter side has 400 pixels, "align" and "color". Leave the upper eighth of a story free, and its lower quarter.
Write in the language of the request. Invent no prices, dates, names, quotations or figures. What stands in quotation marks stays word for word.`

const line = (most: number) => v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(most))
/** What cannot be used is left out; the rest stays. */
const maybe = <Schema extends v.GenericSchema>(schema: Schema) => v.fallback(v.optional(schema), undefined)
const share = v.pipe(v.number(), v.minValue(0), v.maxValue(100))
const color = v.pipe(
  v.string(),
  v.transform((written) => parseCssColor(written)?.slice(0, 7) ?? ''),
  v.minLength(7),
)

const freeElement = v.pipe(
  v.object({
    type: v.picklist(['text', 'rectangle', 'circle', 'logo']),
    x: share,
    y: share,
    width: v.pipe(share, v.minValue(1)),
    height: v.pipe(share, v.minValue(0.5)),
    zIndex: maybe(v.number()),
    text: maybe(line(300)),
    role: maybe(v.picklist(['headline', 'body'])),
    fontSize: maybe(v.pipe(v.number(), v.minValue(9), v.maxValue(140))),
    align: maybe(v.picklist(alignments)),
    color: maybe(color),
  }),
  v.check(({ x, y, width, height }) => x + width <= 101 && y + height <= 101),
  v.check(({ type, text }) => type !== 'text' || !!text),
)

const composition = v.object({
  layout: v.picklist(compositionLayouts),
  headline: line(90),
  subheadline: maybe(line(160)),
  bodyText: maybe(line(300)),
  cta: maybe(line(30)),
  ctaStyle: maybe(v.picklist(['filled', 'outline', 'pill', 'text'])),
  contentAlignment: maybe(v.picklist(alignments)),
  headlineSize: maybe(v.picklist(textSizes)),
  bodySize: maybe(v.picklist(textSizes)),
  background: maybe(color),
  authorName: maybe(line(60)),
  authorTitle: maybe(line(60)),
  statPrefix: maybe(line(4)),
  statNumber: maybe(line(12)),
  statSuffix: maybe(line(6)),
  statLabel: maybe(line(60)),
  elements: maybe(v.array(freeElement)),
})

const mostCompositions = 3

/** What of an answer can be drawn: in the brand's colours and typefaces, with words that can be read. */
export function readCompositions(reply: string, wish: ComposedWish, brand: ComposedBrand): CompositionPreview[] {
  const { compositions } = replyObject(reply)
  const all = (Array.isArray(compositions) ? compositions : []).flatMap((one) => {
    const { success, output } = v.safeParse(composition, one)
    return success ? [output] : []
  })
  const distinct = all.filter(({ layout }, at) => all.findIndex((one) => one.layout === layout) === at)
  return distinct.slice(0, mostCompositions).map((one, place) => {
    const { background: wanted, headlineSize, bodySize, elements, ...said } = one
    const own = brand.colors.find((known) => known === wanted) ?? brand.colors[place % brand.colors.length]
    const colorScheme = schemeOn(own ?? wanted ?? '#ffffff', brand.colors)
    const { background, text } = colorScheme
    const areas = elements?.filter(({ type }) => type !== 'text' && type !== 'logo') ?? []
    // A text may lie on any of the areas below it.
    const groundOf = (x: number, y: number) =>
      areas.findLast((area) => x >= area.x && y >= area.y && x < area.x + area.width && y < area.y + area.height)
        ?.color ?? background
    return {
      ...said,
      typography: { ...fontsOfBrand(brand), headlineSize, bodySize },
      colorScheme,
      logo: logoOn(background, brand.logos),
      decorations: elements?.length ? undefined : badgeOf(wish),
      social: socialOf(wish, said.headline, brand.company),
      elements: elements?.map((element) => {
        if (element.type !== 'text') return element
        const ground = groundOf(element.x + element.width / 2, element.y + element.height / 2)
        const ink = element.color ?? text
        if (contrastOf(ink, ground) >= 4.5) return element
        const better = ensureContrast(ink, ground)
        return { ...element, color: contrastOf(better, ground) >= 4.5 ? better : readableOn(ground) }
      }),
    }
  })
}

/** Compositions by the AI gateway; undefined where no provider is connected. */
export async function composeByAi(
  wish: ComposedWish,
  brand: ComposedBrand,
  signal: AbortSignal,
): Promise<CompositionPreview[] | undefined> {
  const { words, contentType, purpose } = wish
  const { width, height, unit, name } = contentType
  const asked = createAIGatewayClient().complete({
    feature: 'compose-designs',
    model: usualModels.text,
    messages: [
      { role: 'system', content: system },
      {
        role: 'user',
        content: JSON.stringify({
          request: words,
          kind: name.english,
          purpose: purpose?.name.english,
          page: `${width} × ${height} ${unit}`,
          company: brand.company,
          colors: brand.colors,
          layouts: compositionLayouts,
        }),
      },
    ],
    max_tokens: 3000,
    temperature: 0.7,
    isForCompany: true,
    signal,
  })
  const answer = await unlessNoProvider(asked)
  return answer && readCompositions(answer.content, wish, brand)
}
