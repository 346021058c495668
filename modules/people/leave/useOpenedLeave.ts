import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import type { LeaveRequest } from './leave'
import { leaveRequestQuery } from './leaveData'

/** The request that is open: picked on the page, or named by a link. */
export function useOpenedLeave() {
  const [picked, open] = useState<LeaveRequest>()
  const [params, setParams] = useSearchParams()
  const linked = params.get('leave') ?? ''
  const found = useQuery({ ...leaveRequestQuery(linked), enabled: linked !== '' }).data
  return {
    opened: picked ?? (linked ? found?.[0] : undefined),
    isMissing: linked !== '' && found?.length === 0,
    open,
    close: () => {
      open(undefined)
      if (linked) setParams({}, { replace: true })
    },
  }
}
