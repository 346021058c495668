import { useState } from 'react'
import type { LeaveRequest } from './leave'
import { LeaveSheet } from './LeaveSheet'
import { WaitingLeave } from './WaitingLeave'

/** Leave that waits for the person's answer, on the first page of My HR. */
export function WaitingForMe() {
  const [opened, setOpened] = useState<LeaveRequest>()
  return (
    <>
      <WaitingLeave isQuiet onOpen={setOpened} />
      {opened && <LeaveSheet request={opened} onClose={() => setOpened(undefined)} />}
    </>
  )
}
