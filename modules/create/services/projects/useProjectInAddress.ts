import { useEffect, useEffectEvent, useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { withBack } from '~/shared/editor/projects/openProjectByType'
import type { DocumentSession } from '~/shared/editor/saving/documentSession'
import { usePart } from '~/shared/editor/observable'
import { rememberRecord } from '~/packages/core/workspace/recentRecords'
import { beginIn, folderToBeginIn } from '~/shared/editor/projects/folderToBeginIn'

type Opened = {
  id: string
  workspaceId: string
  name: string
  kind: string
  isStored: boolean
  session: Pick<DocumentSession<unknown>, 'persistence'>
  /** The address names it already, and it is no project. */
  isElsewhere?: boolean
  /** What stands before the id in the address. */
  parameter?: 'id' | 'design'
}

/** Names a new project in the address as soon as there is something in it, so that a reload finds it, and offers a stored one in the palette. */
export function useProjectInAddress({
  id,
  workspaceId,
  name,
  kind,
  isStored,
  session,
  isElsewhere = false,
  parameter = 'id',
}: Opened): void {
  const navigate = useNavigate()
  const back = useSearchParams()[0].get('back')
  const [isNew] = useState(!isStored)
  const isBegun = usePart(session.persistence.state, ({ lastChangedAt }) => lastChangedAt !== undefined)
  const nameAddress = useEffectEvent(() => {
    // With its folder: reopened before it could be stored, it still belongs there.
    const address = withBack(beginIn(`?${parameter}=${id}`, folderToBeginIn()), back)
    if (isNew && !isElsewhere) void navigate(address, { replace: true })
  })
  // It is also stored to be shared, with nothing in it yet.
  const isKept = isBegun || isStored
  useEffect(() => {
    if (isKept) nameAddress()
  }, [isKept])
  useEffect(() => {
    if (isStored) rememberRecord(workspaceId, { kind, id, name })
  }, [isStored, workspaceId, kind, id, name])
}
