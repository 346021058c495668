import type { UseQueryResult } from '@tanstack/react-query'
import { type ReactNode, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { asProjectKind, type ProjectKind } from '~/shared/editor/projects/projectKinds'
import { useKnownProject } from '~/modules/create/services/projects/useKnownProject'
import { useProjectMenu } from '~/modules/create/services/projects/useProjectMenu'
import type { Design } from '~/shared/drawing/stored/design'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useLeave } from '~/shared/editor/frame/useLeave'
import { ErrorState } from '~/shared/ui/ErrorState'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { BinnedDesign } from './BinnedDesign'
import { MissingDesign } from './MissingDesign'
import { OpeningEditor } from './OpeningEditor'
import { OtherEditor } from './OtherEditor'
import { useWayBack } from './useWayBack'
import { useWorkspaceOfDesign } from './useWorkspaceOfDesign'

/** What an editor is told of the project that it shows. */
export type ProjectPlace = {
  kind: ProjectKind
  backHref: string
  /** What the menu of the name ends with. */
  nameEntries: MenuEntry[]
  isReadOnly: boolean
  /** Was let in to this one project: may change what it holds, but not what it is called or who sees it. */
  isGuest: boolean
  /** Opens the project anew, as it is stored now. */
  onReload: () => void
}

type Props = {
  id: string
  opened: Pick<UseQueryResult, 'isError' | 'fetchStatus' | 'refetch'>
  /** Undefined while it is on its way, and null where there is none that this person may open. */
  project: Design | null | undefined
  /** Whether all that belongs to it is there, too. */
  isReady?: boolean
  /** Why it could not be opened, where that is known. */
  problem?: string
  /** Whether this editor shows projects of a kind; others are led to their own. */
  shows: (kind: ProjectKind) => boolean
  children: (place: ProjectPlace) => ReactNode
}

/** Shows the editor of a project in its workspace, or says why it does not open. Give the editor a key that changes with each opening. */
export function ProjectGate({ id, opened, project, isReady = true, problem, shows, children }: Props) {
  const { t } = useTranslation('editor')
  const leave = useLeave()
  const [search] = useSearchParams()
  const backHref = useWayBack()
  const workspaceId = useWorkspaceId()
  const { menuOf, dialogs } = useProjectMenu({ onLeave: () => leave(backHref) })
  const known = useKnownProject(id)
  const { canAccess, isLoading: isLoadingRights } = useModuleAccess()
  const [isOpen, setOpen] = useState(false)
  const isWorkspaceOpen = useWorkspaceOfDesign(project ? (search.get('wsid') ?? project.workspace_id) : undefined)
  const isDesign = shows('design')
  const reload = () => void opened.refetch()

  if (project === null || !id)
    return (
      <OpeningEditor>
        <MissingDesign designId={id} isDesign={isDesign} />
      </OpeningEditor>
    )
  // Without a connection it waits, and goes on by itself when there is one.
  if (opened.isError || (!project && opened.fetchStatus === 'paused'))
    return (
      <OpeningEditor>
        <ErrorState
          title={
            isDesign
              ? t('opening.failed', 'The design could not be opened')
              : t('opening.failedProject', 'The project could not be opened')
          }
          text={problem ?? t('opening.failedText', 'The connection to the server was lost.')}
          onRetry={reload}
        />
      </OpeningEditor>
    )
  const isThere = isWorkspaceOpen && !isLoadingRights && isReady
  // What is asked for again later does not close a project in the middle of work.
  if (isThere && project && !isOpen) setOpen(true)
  if (!project || (!isOpen && !isThere)) return <OpeningEditor known={known} />
  const isMember = project.workspace_id === workspaceId && canAccess('create', 'view')
  const canManage = isMember && canAccess('create', 'contribute')
  if (project.trashed_at)
    return (
      <OpeningEditor>
        <BinnedDesign designId={id} name={project.name} canRestore={canManage} onRestored={reload} />
      </OpeningEditor>
    )
  const kind = asProjectKind(project.kind)
  if (!shows(kind))
    return (
      <OpeningEditor>
        <OtherEditor project={{ ...project, kind }} />
      </OpeningEditor>
    )
  const place = {
    kind,
    backHref,
    nameEntries: isMember ? menuOf({ ...project, kind }) : [],
    isReadOnly: !project.can_edit,
    isGuest: !canManage,
    onReload: reload,
  }
  return (
    <>
      {children(place)}
      {dialogs}
    </>
  )
}
