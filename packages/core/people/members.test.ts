import { QueryClient } from '@tanstack/react-query'
import { beforeAll, expect, it } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { newTeam } from '~/tools/testPeople'
import { groupRights, itemRights, strongestRole } from './groups'
import { inviteGroupsQuery, userGroupsQuery } from './groupsData'
import { removeMember, updateMember, workspaceMembersQuery } from './membersData'
import { fetchProfiles } from './profilesData'

let team: Awaited<ReturnType<typeof newTeam<'owner' | 'editor' | 'viewer'>>>
const queryClient = new QueryClient()
const members = () => queryClient.fetchQuery({ ...workspaceMembersQuery(team.workspaceId), staleTime: 0 })

beforeAll(async () => {
  team = await newTeam('owner', 'editor', 'viewer')
  const { email, password } = team.people.owner
  await backendClient.auth.signInWithPassword({ email, password })
})

it('lists who belongs to a workspace, and no longer who was removed', async () => {
  const [editor] = (await members()).filter((member) => member.role === 'editor')
  await updateMember(editor!.id, { department: 'Kilns' })
  expect((await members()).map((member) => [member.display_name, member.department])).toEqual([
    ['editor', 'Kilns'],
    ['owner', null],
    ['viewer', null],
  ])
  await removeMember(editor!.id)
  expect((await members()).map((member) => member.role)).toEqual(['owner', 'viewer'])
})

it('does not take a change that the rules swallowed for a success', async () => {
  await expect(updateMember(crypto.randomUUID(), { role: 'admin' })).rejects.toThrow()
})

it('knows groups from both sides, and asks for each profile once', async () => {
  const { workspaceId: workspace_id, people } = team
  const group = { id: crypto.randomUUID(), workspace_id, name: 'Studio', color: '#10B981' }
  await backendClient.from('user_groups').insert(group).throwOnError()
  const user_id = people.viewer.userId
  const seat = { workspace_id, group_id: group.id, user_id, role: 'contributor' }
  await backendClient.from('user_group_members').insert(seat).throwOnError()
  expect(await queryClient.fetchQuery(userGroupsQuery(user_id, workspace_id))).toMatchObject([
    { name: 'Studio', role: 'contributor' },
  ])
  expect(await queryClient.fetchQuery(inviteGroupsQuery(workspace_id))).toEqual([
    { id: group.id, name: 'Studio', color: '#10B981', kind: 'group', memberUserIds: [user_id], memberCount: 1 },
  ])
  const found = await fetchProfiles(queryClient, [user_id, user_id, crypto.randomUUID()])
  expect([...found.values()].map((profile) => profile.display_name)).toEqual(['viewer'])
})

it.each([
  ['an administrator everywhere', undefined, true, false, null, 'edit delete'],
  ['an editor what belongs to no group', 'editor', false, true, null, 'edit delete'],
  ['an editor nothing of a group they are not in', 'editor', false, false, null, ''],
  ['a contributor the words of their group', 'viewer', false, false, 'contributor', 'edit'],
  ['the admin of a group all of it', 'viewer', false, false, 'admin', 'edit delete'],
] as const)('lets %s', (_, role, isAdmin, isGlobal, held, rights) => {
  const { canEdit, canDelete } = itemRights(role, isAdmin, isGlobal, held)
  expect([canEdit && 'edit', canDelete && 'delete'].filter(Boolean).join(' ')).toBe(rights)
})

it('counts the strongest of several roles', () => {
  expect(strongestRole(['member', 'contributor', 'guest'])).toBe('contributor')
  expect(groupRights(false, false, strongestRole([])).canView).toBe(false)
  expect(groupRights(false, true, null)).toEqual({ canView: true, canCreate: false, canEdit: false, canDelete: false })
})
