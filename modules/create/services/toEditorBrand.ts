import { brandColorsOf, brandFontsOf } from '~/packages/core/brand/brandKitEdits'
import type { BrandKit } from '~/shared/brand/brandKits'

type Asset = { file_url: string | null; mime_type?: string | null; asset_class?: string | null }

/** A kit as panels apply it to a whole design. */
export type EditorBrand = {
  id: string
  name: string
  colors: { id: string; name: string; value: string; role: string }[]
  fonts: { id: string; name: string; family: string; role: string; weight?: string }[]
  logoUrl?: string
}

/** What a colour is for, by the word with which its kit says so. */
const roles: [pattern: RegExp, role: string][] = [
  [/background|ground|surface|paper/i, 'background'],
  [/text|body|ink/i, 'text'],
  [/primary|main|brand/i, 'primary'],
  [/secondary/i, 'secondary'],
  [/accent|highlight|button/i, 'accent'],
]
/** No kit means its fourth colour as a ground without saying so. */
const byPlace = ['primary', 'secondary', 'accent']

const roleOf = (usage: string | undefined, place: number): string =>
  (usage && roles.find(([pattern]) => pattern.test(usage))?.[1]) ?? byPlace[place] ?? 'custom'

const isPicture = ({ mime_type, asset_class }: Asset) =>
  /image|svg|logo/i.test(`${mime_type ?? ''} ${asset_class ?? ''}`)

export function toEditorBrand({ id, name, colors, fonts }: BrandKit, assets: Asset[] = []): EditorBrand {
  return {
    id,
    name,
    colors: brandColorsOf(colors)
      .filter(({ type }) => type === 'solid')
      .map(({ id: colorId, name: called, hex, usage }, place) => {
        return { id: colorId, name: called || `Color ${place + 1}`, value: hex, role: roleOf(usage, place) }
      }),
    fonts: brandFontsOf(fonts).map(({ id: fontId, label, family, weights }, place) => {
      const role = ['heading', 'body'][place] ?? 'custom'
      return { id: fontId, name: label || family, family, role, weight: weights[0]?.toString() }
    }),
    logoUrl: assets.find((asset) => asset.file_url && isPicture(asset))?.file_url ?? undefined,
  }
}
