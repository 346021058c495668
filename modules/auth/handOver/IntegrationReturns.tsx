import { useParams, useSearchParams } from 'react-router'
import { providerOfState } from '~/modules/auth/services/providerOfState'
import { IntegrationCallbackScreen } from '~/modules/auth/services/IntegrationCallbackScreen'

export const MicrosoftIntegrationCallback = () => <IntegrationCallbackScreen provider="microsoft" />

export const IntegrationCallback = () => (
  <IntegrationCallbackScreen provider={(useParams().provider ?? '').replaceAll('_', '-')} />
)

/** One address for all drives: what was asked says which one answers. */
export const ChatCallback = () => (
  <IntegrationCallbackScreen provider={providerOfState(useSearchParams()[0].get('state'))} />
)
