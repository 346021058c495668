import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { isAtThisMachine } from '~/backend/server/pages/isAtThisMachine'

/** Who carries calls: nobody but this machine, where telephones stand open at `/phones`. */
export const telephonyOf = ({ from, request, backend }: FunctionCall): 'machine' | 'none' =>
  isAtThisMachine({ from, request, url: new URL(request.url) }, backend) ? 'machine' : 'none'
