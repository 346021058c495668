import { useInfiniteQuery } from '@tanstack/react-query'
import { assetsQuery } from '~/shared/brand/assets/brandAssets'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { useAssetPlace } from '~/shared/brand/assets/useBrandAssets'

const rowsOf = ({ pages }: { pages: { data: BrandAssetRow[] }[] }) => pages.flatMap(({ data }) => data)

/** The assets of some classes, as far as they are loaded: of one folder, with "root" of none, or with "all" the latest. */
export const useBrandAssetList = (classes: string, folder?: string) =>
  useInfiniteQuery({ ...assetsQuery('brand', useAssetPlace(), classes, folder), select: rowsOf })
