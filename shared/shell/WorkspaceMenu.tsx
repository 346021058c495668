/*
 * Shows the name of the current workspace as a button and opens a menu of the person's workspaces,
 * those still locked for migration, and the pages about the workspace. Choosing a workspace goes
 * through openWorkspace, while a click on a locked one puts it in state, which brings up a dialog
 * about it. Opening the menu also refreshes the list of memberships. People without a workspace
 * get a menu that says so, except operators, for whom nothing is drawn.
 */
import { useQueryClient } from '@tanstack/react-query'
import { ChevronsUpDown, LoaderCircle } from 'lucide-react'
import { useState } from 'react'
import { inLine } from '~/packages/core/languages/inLine'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useOmnarSession } from '~/packages/core/identity/useOmnarSession'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useOmnarContext } from '~/packages/core/workspace/useOmnarContext'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceSwitch } from '~/packages/core/workspace/useWorkspaceSwitch'
import { myMembershipsQuery } from '~/packages/core/workspace/workspacesData'
import type { LegacyWorkspace } from '~/shared/moving/migrationData'
import { QuietPart } from '~/shared/nav/FeatureParts'
import { useNavigationSections } from '~/shared/nav/useNavigationSections'
import { WorkspaceAvatar } from '~/shared/people/WorkspaceAvatar'
import { Avatar } from '~/shared/ui/Avatar'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { useOpenOtherWorkspace } from './useOpenOtherWorkspace'

/**
 * Both parts load on demand and are rendered inside QuietPart, apart from the menu's own entries.
 */
const LockedMigrationWorkspaces = lazyPart(() =>
  import('./LockedMigrationWorkspaces').then((file) => file.LockedMigrationWorkspaces),
)
const LockedWorkspaceDialog = lazyPart(() =>
  import('./LockedWorkspaceDialog').then((file) => file.LockedWorkspaceDialog),
)

/**
 * The order here is the order in the menu; pages that the navigation does not offer the person are
 * dropped.
 */
const workspacePages = ['/settings/team', '/settings/workspace']

/** Says which workspace one is in, and leads to the others. */
export function WorkspaceMenu() {
  const { t } = useTranslation()
  const { session } = useOmnarSession()
  const workspaceId = useWorkspaceId()
  // The locked workspace that was clicked, and at the same time the switch for the dialog:
  // undefined means closed.
  const [wanted, setWanted] = useState<LegacyWorkspace>()
  const { isTransitioning } = useWorkspaceSwitch()
  const { currentMembership, workspaces, isWithoutWorkspace } = useCurrentWorkspace()
  const { entries } = useNavigationSections()
  const openWorkspace = useOpenOtherWorkspace()
  const queryClient = useQueryClient()
  // The options are shared with lookAgain, which adds a staleTime of ten seconds: opening the menu
  // again after 4 seconds uses the cached list, after 15 it fetches. Closing does nothing. A
  // failed prefetch does not throw, so its promise can be dropped.
  const memberships = myMembershipsQuery(useUserId())
  // Nothing tells of another workspace that was restored, or closed.
  const lookAgain = (isOpen: boolean) => isOpen && void queryClient.prefetchQuery({ ...memberships, staleTime: 10_000 })
  // The last hook of the component. The early return below has to stay after it, because React
  // needs the same hooks in every render.
  const { operatorAreas } = useOmnarContext()
  // May be undefined although there is a workspace; the name then comes from the session, and the
  // avatar is drawn from that name alone. An empty name draws no avatar.
  const current = currentMembership?.workspace
  // The session still names a workspace that the person has left.
  const name = current?.name ?? (isWithoutWorkspace ? '' : (session?.tenant_name ?? ''))
  // Whoever runs the platform belongs to none.
  if (isWithoutWorkspace && operatorAreas) return null
  const pages = workspacePages.flatMap((href) => entries.filter((entry) => entry.href === href))
  // The spinner takes the place of the arrows at the same size, so the button keeps its width
  // during a switch.
  const trigger = (
    <button
      type="button"
      aria-label={t('nav:workspace', 'Workspace {{name}}', { name })}
      className="ms-2 flex h-8 min-w-0 items-center gap-2 rounded-md px-2 text-sm font-medium hover:bg-hover md:ms-1"
    >
      {current ? <WorkspaceAvatar workspace={current} /> : name && <Avatar name={name} size={20} shape="square" />}
      <span dir="auto" className="truncate">
        {isWithoutWorkspace ? t('nav:noWorkspace', 'No workspace') : inLine(name)}
      </span>
      {isTransitioning ? (
        <LoaderCircle size={14} className="shrink-0 animate-spin" aria-hidden />
      ) : (
        <ChevronsUpDown size={14} className="shrink-0 text-muted-foreground" aria-hidden />
      )}
    </button>
  )
  return (
    <>
      <DropdownMenu
        align="start"
        trigger={trigger}
        onOpenChange={lookAgain}
        entries={[
          isWithoutWorkspace && { label: t('common:workspace.none', 'You are not in a workspace yet'), disabled: true },
          ...workspaces.map((workspace) => ({
            label: workspace.name,
            mark: <WorkspaceAvatar workspace={workspace} />,
            checked: workspace.id === workspaceId,
            // The current workspace is checked but not disabled, so choosing it calls
            // openWorkspace too.
            onSelect: () => void openWorkspace(workspace.id),
          })),
          {
            section: (
              <QuietPart>
                <LockedMigrationWorkspaces onLockedClick={setWanted} />
              </QuietPart>
            ),
          },
          'line',
          ...pages.map(({ href, icon, label }) => ({ href, icon, label: t(label.key, label.english) })),
        ]}
      />
      {wanted && (
        <QuietPart>
          <LockedWorkspaceDialog workspace={wanted} onClose={() => setWanted(undefined)} />
        </QuietPart>
      )}
    </>
  )
}
