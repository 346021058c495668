import { useBackendAuth } from '~/packages/core/identity/useBackendAuth'
import { readTokenClaims } from '~/packages/db/tokenClaims'

/** The session of this browser, which lists of devices know by the same id. */
export const useCurrentDeviceId = () => readTokenClaims(useBackendAuth().session?.access_token)?.session_id
