import { parseBrandColorList, parseBrandFontList } from '~/shared/brand/brandEntries'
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

/** No kit means its fourth colour as a ground without saying so. */
const byPlace = ['primary', 'secondary', 'accent']

const isPicture = ({ mime_type, asset_class }: Asset) =>
  /image|svg|logo/i.test(`${mime_type ?? ''} ${asset_class ?? ''}`)

export function toEditorBrand({ id, name, colors, fonts }: BrandKit, assets: Asset[] = []): EditorBrand {
  return {
    id,
    name,
    colors: parseBrandColorList(colors).map(({ tag, ...color }, place) => ({
      ...color,
      role: tag ?? byPlace[place] ?? 'custom',
    })),
    fonts: parseBrandFontList(fonts),
    logoUrl: assets.find((asset) => asset.file_url && isPicture(asset))?.file_url ?? undefined,
  }
}
