import { useNavigate } from 'react-router'
import { layPages } from '~/modules/create/services/templates/laidPages'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { showToast } from '~/shared/ui/showToast'
import type { ComposedWish } from './composeByRule'

/** Opens a composition in the editor. Opened once more, it leads to the design that it has become. */
export function useBeginComposition({ contentType }: ComposedWish) {
  const { t } = useTranslation('studio')
  const navigate = useNavigate()
  return (page: DesignPage) => {
    const address = layPages({ id: page.id, name: page.name, unit: contentType.unit, pages: [page] })
    if (address) void navigate(address)
    else showToast({ kind: 'error', title: t('compositions.notOpened', 'This browser has no room for the design') })
  }
}
