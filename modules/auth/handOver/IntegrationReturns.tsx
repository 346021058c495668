import { useParams } from 'react-router'
import { IntegrationCallbackScreen } from '~/modules/auth/services/IntegrationCallbackScreen'

export const MicrosoftIntegrationCallback = () => <IntegrationCallbackScreen provider="microsoft" />

export const IntegrationCallback = () => (
  <IntegrationCallbackScreen provider={(useParams().provider ?? '').replaceAll('_', '-')} />
)
