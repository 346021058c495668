import { useQuery } from '@tanstack/react-query'
import { Link2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { companyFieldLabels } from '~/packages/core/workspace/companyFields'
import { allAssetsQuery } from '~/shared/brand/assets/brandAssets'
import { useAssetPlace } from '~/shared/brand/assets/useBrandAssets'
import { Tooltip } from '~/shared/ui/Tooltip'

/** The mark of a text that follows something, with the name of that. */
export function TextSource({ element }: { element: CanvasElement }) {
  const { t } = useTranslation('editor')
  const { companyField = '', brandAssetId, brandAssetClass } = element
  const isSaved = brandAssetClass === 'text' && !!brandAssetId
  const { data } = useQuery({ ...allAssetsQuery(useAssetPlace()), enabled: isSaved })
  const field = companyFieldLabels[companyField]
  const saved = isSaved ? data?.brand_assets?.text?.find(({ id }) => id === brandAssetId)?.name : undefined
  const source = field ? t(field.key, field.english) : saved
  if (!source) return null
  const words = field
    ? t('text.followsCompany', 'Follows the company’s details: {{source}}', { source })
    : t('text.followsBrand', 'Follows the saved text “{{source}}”', { source })
  return (
    <Tooltip text={words}>
      <span className="flex size-7 items-center justify-center text-primary-text">
        <Link2 size={16} aria-hidden />
        <span className="sr-only">{words}</span>
      </span>
    </Tooltip>
  )
}
