import { useQuery } from '@tanstack/react-query'
import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { assetQuery } from '~/modules/brand/hub/hubData'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { AssetDetails } from './AssetDetails'
import { HubAside } from './HubAside'

type Props = { canEdit: boolean; onClose: () => void }

/** The file that the address names, beside its list, or over it where there is no room. */
export function AssetAside({ canEdit, onClose }: Props) {
  const { t } = useTranslation('brand')
  const [params] = useSearchParams()
  const id = params.get('asset') ?? ''
  const query = useQuery(assetQuery(useWorkspaceId(), id))
  const [found] = query.data ?? []
  if (!id) return null
  const title = found?.name ?? t('files.one', 'File')
  const content = (
    <QueryView query={query} size="panel">
      {([asset]) =>
        asset ? (
          <AssetDetails key={asset.id} asset={asset} canEdit={canEdit} onGone={onClose} />
        ) : (
          <EmptyState
            size="panel"
            title={t('files.gone', 'This file is not here')}
            text={t('folder.goneText', 'It was deleted, or you do not have access')}
          />
        )
      }
    </QueryView>
  )
  return (
    <HubAside title={title} onClose={onClose}>
      {content}
    </HubAside>
  )
}
