import { useQuery } from '@tanstack/react-query'
import { ImagePlus, Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useSearchParams } from 'react-router'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { AssetRequestDialog } from '~/shared/flow/requests/AssetRequestDialog'
import { myAssetRequestsQuery } from '~/shared/flow/requests/assetRequestsData'
import { MyRecentRequests } from '~/shared/flow/requests/MyRecentRequests'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'

/** What one asks the people of the brand for. */
export function AssetRequestsScreen() {
  const { t } = useTranslation('studio')
  const navigate = useNavigate()
  const [params, setParams] = useSearchParams()
  const requests = useQuery(myAssetRequestsQuery(useWorkspaceId(), useUserId()))
  const add = (
    <Button variant="primary" icon={Plus} onClick={() => setParams({ openRequest: 'true' })}>
      {t('requestHub.new', 'Request an asset')}
    </Button>
  )
  const close = () => {
    // Back to where somebody came from, as long as that is a page of our own.
    const back = params.get('returnTo') ?? ''
    if (/^\/(?![/\\])\S*$/.test(back)) void navigate(back, { replace: true })
    else setParams({}, { replace: true })
  }
  return (
    <Page title={t('requestHub.page', 'Asset Requests')} width="form" actions={add}>
      <QueryView
        query={requests}
        errorTitle={t('requestHub.failed', 'Your requests could not be loaded')}
        empty={
          <EmptyState
            icon={ImagePlus}
            title={t('requestHub.empty', 'No requests yet')}
            text={t('requestHub.use', 'Ask for an image, a change, a template or other formats')}
            actions={add}
          />
        }
      >
        {() => <MyRecentRequests />}
      </QueryView>
      {params.get('openRequest') === 'true' && <AssetRequestDialog onClose={close} />}
    </Page>
  )
}
