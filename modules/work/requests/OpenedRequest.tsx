import { useState } from 'react'
import { TaskDialog } from '~/modules/work/services/TaskDialog'
import type { TaskDraft } from '~/modules/work/services/taskDraft'
import { useUserId } from '~/packages/core/identity/useUserId'
import { RequestSheet } from './RequestSheet'
import { taskOfRequest } from './requests'

/** A request beside a page that is not about requests. */
export function OpenedRequest({ id, onClose }: { id: string; onClose: () => void }) {
  const userId = useUserId()
  const [escalated, setEscalated] = useState<Partial<TaskDraft>>()
  return (
    <>
      <RequestSheet id={id} onClose={onClose} onEscalate={(request) => setEscalated(taskOfRequest(request, userId))} />
      {escalated && <TaskDialog projectId={null} start={escalated} onClose={() => setEscalated(undefined)} />}
    </>
  )
}
