import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { exchangeTokens } from './identity/workIn'

/** The same exchange, for when the first one answers without tokens. */
export default edgeFunction(exchangeTokens)
