import { useQuery } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { useSearchParams } from 'react-router'
import { workspaceMembersQuery } from '~/packages/core/people/membersData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { Invitations } from './Invitations'
import { invitationsQuery } from './invitationsData'
import { JoinRequests } from './JoinRequests'
import { Members } from './Members'

/** Who belongs to the workspace, and who is invited. */
export function TeamScreen() {
  const { t } = useTranslation('ui-settings')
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
      {tab === 'invitations' ? <Invitations /> : <Members />}
    </Page>
  )
}
