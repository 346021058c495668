import { useQuery } from '@tanstack/react-query'
import { UserPlus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { workspaceMembersQuery } from '~/packages/core/people/membersData'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { Page } from '~/shared/ui/Page'
import type { Tab } from '~/shared/ui/tabParts'
import { Tabs } from '~/shared/ui/Tabs'
import { DomainsTab } from './domains/DomainsTab'
import { GroupsTab } from './groups/GroupsTab'
import { teamGroupsQuery } from './groups/groupsData'
import { Invitations } from './joining/Invitations'
import { invitationsQuery } from './joining/invitationsData'
import { InviteDialog } from './joining/InviteDialog'
import { JoinRequests } from './joining/JoinRequests'
import { joinRequestsQuery } from './joining/joinRequests'
import { LinksTab } from './links/LinksTab'
import { MembersTab } from './members/MembersTab'
import { ReportingTab } from './reporting/ReportingTab'
import { RolesTab } from './roles/RolesTab'

/** The tabs, each with the right that it takes, as the database asks for it. */
const tabRights = {
  members: ['members', 'manage'],
  roles: ['admin', 'manage'],
  groups: ['members', 'contribute'],
  reporting: ['members', 'manage'],
  invitations: ['members', 'contribute'],
  links: ['members', 'contribute'],
  domains: ['admin', 'manage'],
} as const
type TeamTab = keyof typeof tabRights

/** Who belongs to the workspace and what they may do, and who is on the way in. */
export function TeamScreen() {
  const { t, i18n } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const team = useQuery(workspaceMembersQuery(workspaceId))
  const { data: invitations } = useQuery(invitationsQuery(workspaceId))
  const { data: requests } = useQuery(joinRequestsQuery(workspaceId))
  const { data: groups } = useQuery(teamGroupsQuery(workspaceId))
  const [params, setParams] = useSearchParams()
  const { canAccess } = useModuleAccess()
  const tabs: Tab<TeamTab>[] = [
    { value: 'members', label: t('team.members', 'Members') },
    { value: 'roles', label: t('team.roles', 'Roles') },
    { value: 'groups', label: t('team.groupsTitle', 'Groups') },
    { value: 'reporting', label: t('team.reporting.title', 'Reporting lines') },
    { value: 'invitations', label: t('team.invitations', 'Invitations'), count: invitations?.length },
    { value: 'links', label: t('team.links', 'Links') },
    { value: 'domains', label: t('team.domains', 'Domains') },
  ]
  const openTabs = tabs.filter(({ value }) => {
    const [module, level] = tabRights[value]
    return canAccess(module, level)
  })
  const first = openTabs[0]?.value ?? 'groups'
  const tab = openTabs.find(({ value }) => value === params.get('tab'))?.value ?? first
  const open = (next: TeamTab) => setParams(next === first ? {} : { tab: next })
  const count = (list: unknown[] | undefined) => list?.length.toLocaleString(i18n.language)
  return (
    <Page
      title={t('team.title', 'Team')}
      ground="sheet"
      scrolls={false}
      actions={
        tab !== 'invitations' && (
          <Button
            variant="primary"
            icon={UserPlus}
            onClick={() => setParams({ ...Object.fromEntries(params), invite: '' })}
          >
            {t('team.invitePeople', 'Invite people')}
          </Button>
        )
      }
    >
      {params.has('invite') && (
        <InviteDialog
          email={params.get('invite') ?? ''}
          onClose={() =>
            // Else “back” would bring the dialog again.
            setParams(
              (now) => {
                now.delete('invite')
                return now
              },
              { replace: true },
            )
          }
        />
      )}
      {tab === 'members' && (
        <FigureStrip
          figures={[
            { label: t('team.members', 'Members'), value: count(team.data) },
            { label: t('team.invited', 'Invited'), value: count(invitations) },
            { label: t('team.asking', 'Asking to join'), value: count(requests) },
            { label: t('team.groupsTitle', 'Groups'), value: count(groups) },
          ]}
        />
      )}
      <Tabs isPageWide label={t('team.title', 'Team')} value={tab} onChange={open} tabs={openTabs} />
      {tab === first && <JoinRequests />}
      {tab === 'members' ? (
        <MembersTab />
      ) : (
        <div className="min-h-0 flex-1 overflow-y-auto px-4 py-6 md:px-6">
          {tab === 'roles' && <RolesTab />}
          {tab === 'groups' && <GroupsTab />}
          {tab === 'reporting' && <ReportingTab />}
          {tab === 'invitations' && <Invitations />}
          {tab === 'links' && <LinksTab />}
          {tab === 'domains' && <DomainsTab />}
        </div>
      )}
    </Page>
  )
}
