import { UserPlus, Users, UsersRound } from 'lucide-react'
import { offlineSource } from '~/packages/core/offline/offlineSource'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/settings/team', screen: () => import('./TeamScreen').then((file) => file.TeamScreen) },
    {
      path: '/settings/groups',
      screen: () => import('./groups/WorkspaceGroupsPage').then((file) => file.WorkspaceGroupsPage),
    },
    { path: '/essentials/flow/members', screen: () => import('./ToTeam').then((file) => file.ToTeam) },
  ],
  navigation: [
    {
      section: 'settings',
      group: text('nav:workspaceGroup', 'Workspace'),
      order: 100,
      href: '/settings/team',
      icon: Users,
      label: text('nav:team', 'Team'),
      description: text('nav:teamDesc', 'Invite members, manage roles, groups, and team structure'),
      keywords: text('nav:teamWords', 'people members roles rights invitations requests groups'),
      permission: 'members',
      permissionLevel: 'contribute',
    },
  ],
  // Whoever runs a group needs no other right in the team.
  areas: [{ href: '/settings/groups', label: text('nav:groups', 'Groups'), isOpenToAll: true }],
  actions: [{ label: text('nav:groups', 'Groups'), icon: UsersRound, href: '/settings/groups' }],
  create: [
    {
      order: 150,
      label: text('nav:invitation', 'Invitation'),
      action: text('nav:invitePeople', 'Invite people'),
      icon: UserPlus,
      href: '/settings/team?invite',
      dialog: () => import('./joining/InviteDialog').then((file) => file.InviteDialog),
      permission: 'members',
      permissionLevel: 'contribute',
    },
  ],
  live: [
    { table: 'memberships', lists: ['workspace-members', 'team-groups'] },
    { table: 'workspace_invitations', lists: ['workspace-invitations'] },
    { table: 'workspace_invite_links', lists: ['invite-links'] },
    { table: 'workspace_join_requests', lists: ['join-requests'] },
    { table: 'user_groups', lists: ['team-groups', 'invite-groups'] },
    { table: 'user_group_members', lists: ['team-groups', 'invite-groups'] },
    { table: 'custom_roles', lists: ['custom-roles'] },
  ],
  offline: [
    offlineSource('team', async (workspaceId) =>
      (await import('~/packages/core/people/membersData')).workspaceMembersQuery(workspaceId),
    ),
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  log: {
    invitation_sent: text('crm:team.invitationSent', 'Invitation sent to {{person}}'),
    member_invited: text('crm:team.invited', 'Invited {{person}}'),
    member_removed: text('crm:team.removed', 'Removed {{person}}'),
  },
  setup: [
    {
      id: 'team',
      order: 30,
      title: text('common:home.checklist.steps.team.title', 'Invite your team'),
      description: text(
        'common:home.checklist.steps.team.description',
        'You can share work as soon as your team is here',
      ),
      href: '/settings/team?invite',
      minRole: 'admin',
    },
  ],
})
