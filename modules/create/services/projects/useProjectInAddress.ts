import { useEffect, useEffectEvent } from 'react'
import { useNavigate } from 'react-router'
import type { DocumentSession } from '~/shared/editor/saving/documentSession'
import { usePart } from '~/shared/editor/observable'
import { rememberRecord } from '~/shared/nav/recentRecords'
import { beginIn, folderToBeginIn } from './folderToBeginIn'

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
  const isBegun = usePart(session.persistence.state, ({ lastChangedAt }) => lastChangedAt !== undefined)
  const nameAddress = useEffectEvent(() => {
    // With its folder: reopened before it could be stored, it still belongs there.
    if (!isStored && !isElsewhere) void navigate(beginIn(`?${parameter}=${id}`, folderToBeginIn()), { replace: true })
  })
  useEffect(() => {
    if (isBegun) nameAddress()
  }, [isBegun])
  useEffect(() => {
    if (isStored) rememberRecord(workspaceId, { kind, id, name })
  }, [isStored, workspaceId, kind, id, name])
}
