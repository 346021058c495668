import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { exchangeTokens } from './identity/workIn'

/** Exchanges the token of the identity service, which is this backend, for one that carries the wanted workspace. */
export default edgeFunction(exchangeTokens)
