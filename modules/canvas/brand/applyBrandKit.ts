import { colorsOfDesign } from '~/modules/canvas/colors/designColors'
import { keepReadable, type OfferedColor } from '~/modules/canvas/colors/keepReadable'
import { recolorWithPalette } from '~/modules/canvas/colors/recolorWithPalette'
import { recolorDesign } from '~/modules/canvas/commands/recolor'
import { pagesReducer } from '~/modules/canvas/document/pagesReducer'
import { ofFormerLogo, ofFormerPicture } from '~/modules/canvas/editor/permissions/replacing'
import { colorOfGround, groundFinder } from '~/modules/canvas/text/groundOfText'
import { parseCssColor } from '~/packages/core/brand/parseCssColor'
import { contrastOf } from '~/packages/core/brand/brandTheme'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { oklabOf } from '~/shared/drawing/paint/oklab'
import { type BrandLogo, pickLogoForBackground } from '~/shared/brand/brandLogos'
import { applyBrandTypography, type BrandTypefaces, nearestTextStyle, withLook } from './brandTypography'
import { weightOf } from '~/modules/canvas/text/fonts'

/** What of a brand is to be worn. */
export type WornBrand = BrandTypefaces & { colors: OfferedColor[]; logos: BrandLogo[] }

/** White stays white and black black, as paper, letters and shading: closer than this nobody sees a tint. */
function isNeutral(color: string): boolean {
  const [lightness, greenRed, blueYellow] = oklabOf(color)
  return (lightness > 0.97 || lightness < 0.28) && Math.hypot(greenRed, blueYellow) < 0.025
}

/** Which colour of the brand each one of the design becomes. Those that the brand has stay as they are. */
function brandColorsFor(pages: DesignPage[], colors: OfferedColor[]): Record<string, string> {
  const own = colors.flatMap(({ value }) => parseCssColor(value)?.slice(0, 7).toUpperCase() ?? [])
  const used = colorsOfDesign(pages).filter((color) => !isNeutral(color))
  const known = used.filter((color) => own.includes(color))
  return recolorWithPalette([...known, ...used.filter((color) => !own.includes(color))], own)
}

const finderIn = ({ elements }: DesignPage) => {
  const byId = new Map(elements.map((element) => [element.id, element]))
  return (id: string) => byId.get(id)
}

const isPicture = ({ type, imageSrc, imageStorageKey }: CanvasElement) =>
  ['image', 'video', 'logo', 'clip-frame'].includes(type) || !!imageSrc || !!imageStorageKey

/** Texts on pictures were given a colour for that picture, and keep it. */
function withTextsOnPictures(page: DesignPage, before: DesignPage): DesignPage {
  const groundOf = groundFinder(before, finderIn(before))
  const elements = page.elements.map((element, at) => {
    const old = before.elements[at]
    if (element.type !== 'text' || !old || old === element) return element
    const ground = groundOf(old)
    return (ground ? isPicture(ground) : before.background?.type === 'image') ? old : element
  })
  return { ...page, elements }
}

/** Typeface, weight and spacing of the nearest text style, and its colour where that can be read. */
function withTypography(page: DesignPage, brand: WornBrand): DesignPage {
  const groundOf = groundFinder(page, finderIn(page))
  const elements = page.elements.map((element): CanvasElement => {
    if (element.type !== 'text') return element
    const { fontSize, fontWeight } = element
    const style = nearestTextStyle(fontSize ?? 0, Number(weightOf(fontWeight)), brand.textStyles)
    const color = style?.color && parseCssColor(style.color)?.slice(0, 7)
    const ground = color && typeof element.fill !== 'object' ? colorOfGround(groundOf(element), page) : undefined
    const isSeen = color && ground && contrastOf(color, ground) >= 3
    return withLook(element, { ...applyBrandTypography(element, brand), ...(isSeen && { fill: color }) })
  })
  return { ...page, elements }
}

/** The logos on a page become those of the brand, each in the one that can be seen there. */
function withLogos(page: DesignPage, logos: BrandLogo[]): DesignPage {
  const groundOf = groundFinder(page, finderIn(page))
  const elements = page.elements.map((element): CanvasElement => {
    const isLogo = element.type === 'logo' || element.brandAssetClass === 'logo'
    const logo = isLogo ? pickLogoForBackground(logos, colorOfGround(groundOf(element), page)) : undefined
    const isWorn =
      logo && (logo.storageKey ? element.imageStorageKey === logo.storageKey : element.imageSrc === logo.url)
    if (!logo || isWorn) return element
    const { id: brandAssetId, url: imageSrc, storageKey: imageStorageKey } = logo
    const file = { ...ofFormerLogo, ...ofFormerPicture, imageSrc, imageStorageKey }
    return { ...element, ...file, imageObjectFit: 'contain', brandAssetId, brandAssetClass: 'logo' }
  })
  return { ...page, elements }
}

type Options = {
  /** Says for all pages whether they get the brand's ground; else only the first does. */ applyPageBackground?: boolean
}

/** Pages in the look of a brand, on which everything can still be seen and read. Pictures and gradients behind pages stay. */
export function applyBrandKitToPages(
  pages: DesignPage[],
  brand: WornBrand,
  { applyPageBackground }: Options = {},
  wanted: DesignPage[] = pages,
): DesignPage[] {
  const { colors, fonts, textStyles, logos } = brand
  if (colors.length + fonts.length + textStyles.length + logos.length === 0) return wanted
  const next = brandColorsFor(pages, colors)
  const ground = colors.find(({ role }) => role === 'background')?.value
  return wanted.map((page) => {
    const [recolored = page] = recolorDesign([page], next).actions.reduce(pagesReducer, [page])
    const { background } = recolored
    const takesGround =
      ground && (applyPageBackground ?? page === pages[0]) && (background?.type ?? 'color') === 'color'
    const painted = takesGround
      ? { ...recolored, background: { ...background, type: 'color' as const, color: ground } }
      : recolored
    const worn = withLogos(withTypography(withTextsOnPictures(painted, page), brand), logos)
    return colors.length > 0 ? keepReadable(worn, colors, page) : worn
  })
}
