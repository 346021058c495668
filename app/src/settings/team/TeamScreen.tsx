import { useQuery } from '@tanstack/react-query'
import { UserPlus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { workspaceMembersQuery } from '~/packages/core/people/membersData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { DomainsTab } from './domains/DomainsTab'
import { GroupsTab } from './groups/GroupsTab'
import { teamGroupsQuery } from './groups/groupsData'
import { Invitations } from './joining/Invitations'
import { invitationsQuery } from './joining/invitationsData'
import { JoinRequests } from './joining/JoinRequests'
import { joinRequestsQuery } from './joining/joinRequests'
import { LinksTab } from './links/LinksTab'
import { MembersTab } from './members/MembersTab'
import { ReportingTab } from './reporting/ReportingTab'
import { RolesTab } from './roles/RolesTab'

const tabs = ['members', 'roles', 'groups', 'reporting', 'invitations', 'links', 'domains'] as const
type TeamTab = (typeof tabs)[number]

/** Who belongs to the workspace and what they may do, and who is on the way in. */
export function TeamScreen() {
  const { t, i18n } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const team = useQuery(workspaceMembersQuery(workspaceId))
  const { data: invitations } = useQuery(invitationsQuery(workspaceId))
  const { data: requests } = useQuery(joinRequestsQuery(workspaceId))
  const { data: groups } = useQuery(teamGroupsQuery(workspaceId))
  const [params, setParams] = useSearchParams()
  const tab = tabs.find((known) => known === params.get('tab')) ?? 'members'
  const open = (next: TeamTab) => setParams(next === 'members' ? {} : { tab: next })
  const count = (list: unknown[] | undefined) => list?.length.toLocaleString(i18n.language)
  return (
    <Page
      title={t('team.title', 'Team')}
      ground="sheet"
      scrolls={false}
      actions={
        tab !== 'invitations' && (
          <Button variant="primary" icon={UserPlus} onClick={() => open('invitations')}>
            {t('team.invitePeople', 'Invite people')}
          </Button>
        )
      }
    >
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
      <Tabs
        isPageWide
        label={t('team.title', 'Team')}
        value={tab}
        onChange={open}
        tabs={[
          { value: 'members', label: t('team.members', 'Members') },
          { value: 'roles', label: t('team.roles', 'Roles') },
          { value: 'groups', label: t('team.groupsTitle', 'Groups') },
          { value: 'reporting', label: t('team.reporting.title', 'Reporting lines') },
          { value: 'invitations', label: t('team.invitations', 'Invitations'), count: invitations?.length },
          { value: 'links', label: t('team.links', 'Links') },
          { value: 'domains', label: t('team.domains', 'Domains') },
        ]}
      />
      {tab === 'members' ? (
        <>
          <JoinRequests />
          <MembersTab />
        </>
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
