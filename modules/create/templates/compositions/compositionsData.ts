import { queryOptions, type QueryClient } from '@tanstack/react-query'
import { toPx } from '~/packages/core/documents/measurementUnit'
import { translations } from '~/packages/core/translations'
import { brandLogosQuery } from '~/shared/brand/brandLogosQuery'
import { defaultKitOf } from '~/shared/brand/brandKits'
import { brandKitsQuery, kitAssetsQuery } from '~/shared/brand/brandKitsData'
import { kitLooksQuery } from '~/shared/brand/kitLooks'
import { measureLine, measureText } from '~/shared/drawing/elements/text/measureText'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { NewElement } from '~/shared/drawing/page/element'
import { brandFontsQuery } from '~/shared/fonts/brandFonts'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { composeByAi } from './composeByAi'
import { composeByRule, type ComposedBrand, type ComposedWish, fontsOfBrand } from './composeByRule'
import { composedPage } from './composedPage'
import type { CompositionPreview } from './compositionPreview'

export type Compositions = {
  designs: { preview: CompositionPreview; page: DesignPage }[]
  isByAi: boolean
  /** The company has colours, typefaces or a logo of its own. */
  hasBrand: boolean
}

type Place = {
  queryClient: QueryClient
  workspaceId: string
  company: string
  /** Of the workspace's settings, which stand in until a kit has some. */
  logos: string[]
  kitId?: string
  mayAskAi: boolean
}

const withId = (text: NewElement) => ({ id: 'measured', ...text })
const measure = {
  height: (text: NewElement) => measureText(withId(text)),
  line: (text: NewElement) => measureLine(withId(text)),
}

/** Of a company that has no colours yet. */
const plainColors = ['#1f2937', '#f3efe6', '#c2603c']
const weights = [400, 500, 600, 700, 800]

/** A design can do without what of the brand does not come. */
async function brandFor({ queryClient, workspaceId, company, logos: ofSettings, kitId }: Place) {
  const logosOf = async () => {
    const kits = await queryClient.fetchQuery(brandKitsQuery(workspaceId))
    const kit = kits.find(({ id }) => id === kitId) ?? defaultKitOf(kits)
    const assets = kit ? await queryClient.fetchQuery(kitAssetsQuery(workspaceId, kit.id)) : []
    const own = assets.filter(({ asset_class, file_url }) => asset_class === 'logo' && file_url)
    const others = ofSettings.map((url) => ({ id: url, asset_class: 'logo', file_url: url }))
    return queryClient.fetchQuery(brandLogosQuery(own.length > 0 ? own : others))
  }
  const [looks, fonts, logos] = await Promise.all([
    queryClient.fetchQuery(kitLooksQuery(workspaceId, kitId)).catch(() => undefined),
    queryClient.fetchQuery(brandFontsQuery(workspaceId, kitId)).catch(() => undefined),
    logosOf().catch(() => []),
  ])
  const own = [...new Set((looks?.colors ?? []).map(({ value }) => value.slice(0, 7)))]
  const colors = own.length > 1 ? own : [...own, ...plainColors]
  const brand: ComposedBrand = { company, colors, fonts: fonts?.roles ?? {}, logos }
  const { headlineFont, bodyFont } = fontsOfBrand(brand)
  // Texts are measured, so their letters have to be here.
  await Promise.all([headlineFont, bodyFont].map((family) => ensureFontLoaded(family, fonts?.files, weights)))
  return { brand, hasBrand: own.length + logos.length + Object.values(brand.fonts).filter(Boolean).length > 0 }
}

/** Three designs for a wish, by AI where it answers with something that can be drawn, else by rule. */
export const compositionsQuery = (wish: ComposedWish, place: Place) =>
  queryOptions({
    queryKey: ['compositions', place.workspaceId, wish, place.kitId, place.mayAskAi, translations.language],
    enabled: place.workspaceId !== '',
    // Whoever comes back finds the same designs, and nobody pays for them twice.
    staleTime: Infinity,
    gcTime: Infinity,
    queryFn: async ({ signal }): Promise<Compositions> => {
      const { brand, hasBrand } = await brandFor(place)
      const byRule = composeByRule(wish, brand)
      const asked = place.mayAskAi ? composeByAi(wish, brand, signal) : undefined
      const written = await asked?.catch((error: unknown) => {
        signal.throwIfAborted()
        console.warn('[compositions] Made without AI:', error)
        return undefined
      })
      // Nobody could tell which of them came from where.
      const isByAi = written?.length === byRule.length
      const { width, height, unit } = wish.contentType
      const size = { width: Math.round(toPx(width, unit)), height: Math.round(toPx(height, unit)) }
      const all = isByAi ? written : byRule
      const designs = all.map((preview) => ({ preview, page: composedPage(preview, size, measure) }))
      return { designs, isByAi, hasBrand }
    },
  })
