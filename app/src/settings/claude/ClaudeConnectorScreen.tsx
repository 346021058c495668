import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FormSection } from '~/shared/ui/FormSection'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { CallList } from './CallList'
import { ConnectionList } from './ConnectionList'
import { ConnectSteps } from './ConnectSteps'
import { TokenSection } from './TokenSection'
import { useMcpOAuthStatus, useMcpToolUsage } from './useConnector'

/** What administrators do so that Claude reads here for people, and what it has read. */
export function ClaudeConnectorScreen() {
  const { t } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const { query, revoke } = useMcpOAuthStatus(workspaceId)
  return (
    <Page title={t('nav:claudeConnector', 'Claude Connector')} width="form">
      <ConnectSteps workspaceId={workspaceId} />
      <FormSection
        columns={1}
        title={t('mcp.people', 'Connected people')}
        text={t('mcp.peopleText', 'Claude reads for each of them what they may see themselves')}
      >
        <QueryView query={query} size="inline">
          {({ connections }) => <ConnectionList connections={connections} revoke={revoke} namesPeople />}
        </QueryView>
      </FormSection>
      <TokenSection workspaceId={workspaceId} />
      <FormSection
        columns={1}
        title={t('mcp.calls', 'Latest calls')}
        text={t('mcp.callsText', 'What Claude looked up. What it asked and was answered is not kept')}
      >
        <QueryView query={useMcpToolUsage(workspaceId)} size="inline">
          {(calls) => <CallList calls={calls} />}
        </QueryView>
      </FormSection>
    </Page>
  )
}
