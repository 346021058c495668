import { useQuery } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { workspaceMembersQuery } from '~/packages/core/people/membersData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { JoinRequests } from './JoinRequests'

export function TeamScreen() {
  const { t } = useTranslation('settings')
  const team = useQuery(workspaceMembersQuery(useWorkspaceId()))
  return (
    <Page title={t('team.title', 'Team')} width="form">
      <JoinRequests />
      <QueryView query={team}>
        {(members) => (
          <ul>
            {members.map((member) => (
              <li key={member.id} className="flex h-10 items-center border-b text-sm">
                <span className="flex-1 font-medium">{member.display_name}</span>
                <span className="text-muted-foreground">{member.profile?.job_title}</span>
              </li>
            ))}
          </ul>
        )}
      </QueryView>
    </Page>
  )
}
