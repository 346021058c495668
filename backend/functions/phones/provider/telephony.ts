import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { isAtThisMachine } from '~/backend/server/pages/isAtThisMachine'
import { hasProvider } from './providerAccount'

/** Who carries calls: the provider of this copy, or this machine alone, where telephones stand open at `/phones`. */
export function telephonyOf({ from, request, backend }: FunctionCall): 'provider' | 'machine' | 'none' {
  if (hasProvider()) return 'provider'
  return isAtThisMachine({ from, request, url: new URL(request.url) }, backend) ? 'machine' : 'none'
}
