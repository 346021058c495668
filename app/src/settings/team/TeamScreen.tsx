import { useQuery } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { useSearchParams } from 'react-router'
import { workspaceMembersQuery } from '~/packages/core/people/membersData'
import { normalizeRole, roleLabels } from '~/packages/core/rights/roles'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Avatar } from '~/shared/ui/Avatar'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { Tabs } from '~/shared/ui/Tabs'
import { Invitations } from './Invitations'
import { invitationsQuery } from './invitationsData'
import { JoinRequests } from './JoinRequests'

/** Who belongs to the workspace, and who is invited. */
export function TeamScreen() {
  const { t } = useTranslation('settings')
  const workspaceId = useWorkspaceId()
  const team = useQuery(workspaceMembersQuery(workspaceId))
  const { data: invitations } = useQuery(invitationsQuery(workspaceId))
  const [params, setParams] = useSearchParams()
  const tab = params.get('tab') === 'invitations' ? 'invitations' : 'people'
  return (
    <Page title={t('team.title', 'Team')} width="form">
      <JoinRequests />
      <div className="mb-6">
        <Tabs
          label={t('team.title', 'Team')}
          value={tab}
          onChange={(next) => setParams(next === 'people' ? {} : { tab: next })}
          tabs={[
            { value: 'people', label: t('team.people', 'People'), count: team.data?.length },
            { value: 'invitations', label: t('team.invitations', 'Invitations'), count: invitations?.length },
          ]}
        />
      </div>
      {tab === 'invitations' ? (
        <Invitations />
      ) : (
        <QueryView query={team}>
          {(members) => (
            <ul>
              {members.map((member) => {
                const role = roleLabels[normalizeRole(member.role) ?? 'viewer']
                return (
                  <li key={member.id} className="flex items-center gap-3 border-b py-2.5 text-sm">
                    <Avatar name={member.display_name} url={member.avatar_url} size={28} />
                    <span className="min-w-0 flex-1">
                      <span className="block truncate font-medium">{member.display_name}</span>
                      <span className="block truncate text-xs text-muted-foreground">{member.profile?.job_title}</span>
                    </span>
                    <span className="shrink-0 text-muted-foreground">{t(role.key, role.english)}</span>
                  </li>
                )
              })}
            </ul>
          )}
        </QueryView>
      )}
    </Page>
  )
}
