import type { DesignPage } from '~/shared/drawing/page/designPage'
import { collectPageStorageKeys } from '~/shared/drawing/media/elementStorageKeys'
import { framedPage } from '~/shared/drawing/page/framedPage'
import { WholePage } from '~/shared/drawing/page/WholePage'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'

/** A page as large as it fits into its place. */
export function FirstPage({ page: stored }: { page: DesignPage }) {
  const page = framedPage(stored)
  const { width, height } = page
  const { urls } = useBatchSignedUrls(collectPageStorageKeys([page]))
  return (
    <span className="flex size-full items-center justify-center [container-type:size]">
      <span
        className="block overflow-hidden rounded-xs shadow-sm"
        style={{ width: `min(100cqw, ${(100 * width) / height}cqh)` }}
      >
        <WholePage page={page} resolveStorageUrl={(key) => urls[key]} />
      </span>
    </span>
  )
}
