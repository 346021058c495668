import { useInfiniteQuery } from '@tanstack/react-query'
import { assetsQuery } from '~/shared/brand/assets/brandAssets'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { useAssetPlace } from '~/shared/brand/assets/useBrandAssets'

const rowsOf = ({ pages }: { pages: { data: BrandAssetRow[] }[] }) => pages.flatMap(({ data }) => data)

/** The assets of some classes, as far as they are loaded; of one folder, or with "root" of none. */
export const useBrandAssetList = (classes: string, folderId?: string) =>
  useInfiniteQuery({ ...assetsQuery('brand', useAssetPlace(), classes, folderId), select: rowsOf })
