import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { wordsOf } from '~/shared/brand/assets/brandAssets'
import { jsonObject } from '~/packages/db/jsonObject'

type Asset = Pick<BrandAssetRow, 'asset_class' | 'mime_type' | 'tags' | 'data'>

const guideTags = new Set([
  'brand guide',
  'brand-guide',
  'brand_guide',
  'brandbook',
  'guide',
  'guideline',
  'guidelines',
  'style guide',
  'style-guide',
  'tone of voice',
  'tone-of-voice',
])
const documents = ['application/pdf', 'application/msword', 'application/vnd.openxmlformats', 'text/']
const guideClasses = ['document', 'brand_guide', 'brand-guide']

/** Whether an asset says how the brand is to be used. */
export function isBrandGuideAsset({ asset_class, mime_type, tags, data }: Asset): boolean {
  const kind = asset_class?.toLowerCase() ?? ''
  const type = mime_type?.toLowerCase() ?? ''
  if (tags?.some((tag) => guideTags.has(tag.toLowerCase()))) return true
  if (documents.some((start) => type.startsWith(start)) || guideClasses.includes(kind)) return true
  const { content, text, description } = jsonObject(data)
  return kind === 'element' && [content, text, description].some((words) => typeof words === 'string' && words !== '')
}

const [mostGuides, longest] = [4, 700]

/** What the guides of a brand say, as far as they hold words. */
export const guideLines = (assets: BrandAssetRow[]): string[] =>
  assets
    .filter(isBrandGuideAsset)
    .flatMap((asset) => {
      const { description } = jsonObject(asset.data)
      const said = wordsOf(asset)
      const words = said === asset.name && typeof description === 'string' ? description : said
      return words && words !== asset.name ? [`Brand guide "${asset.name}": ${words.slice(0, longest)}`] : []
    })
    .slice(0, mostGuides)
