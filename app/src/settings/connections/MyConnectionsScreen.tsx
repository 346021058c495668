import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { Page } from '~/shared/ui/Page'
import { Tag } from '~/shared/ui/Tag'
import { OwnAssistants } from '~/app/src/settings/claude/OwnAssistants'
import { ServiceGroups } from './ServiceGroups'

/** The person's own accounts at outside services. */
export function MyConnectionsScreen() {
  const { t } = useTranslation('ui-settings')
  const { currentWorkspace, isAdmin } = useCurrentWorkspace()
  const isManaged = currentWorkspace?.is_enterprise === true && !isAdmin
  return (
    <Page title={t('integrations.mine', 'My Connections')} width="form">
      <p className="mb-6 text-sm text-muted-foreground">
        {isManaged ? (
          t(
            'integrations.enterpriseManagedCentrally',
            'Third-party connections are managed centrally for your enterprise account. Contact your account administrator if you need an integration enabled.',
          )
        ) : isAdmin ? (
          <>
            {t(
              'integrations.personalAccountInfo',
              'These connections are tied to your personal account. Some services are also managed at the workspace level by your admin — look for the',
            )}{' '}
            <Tag>{t('integrations.workspaceBadgeLabel', 'Workspace')}</Tag>{' '}
            {t('integrations.personalAccountInfoBadgeSuffix', 'badge. Visit')}{' '}
            <Link to="/settings/connections" className="font-medium text-primary-text">
              {t('integrations.workspaceConnectionsLink', 'Workspace Connections')}
            </Link>{' '}
            {t('integrations.personalAccountInfoLinkSuffix', 'to manage those.')}
          </>
        ) : (
          t(
            'integrations.onlyYours',
            'These connections are tied to your personal account. Nobody else sees or uses them.',
          )
        )}
      </p>
      <ServiceGroups owner="person" canChange={!isManaged} />
      <OwnAssistants />
    </Page>
  )
}
