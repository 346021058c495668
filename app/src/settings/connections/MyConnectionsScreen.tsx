import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { text } from '~/packages/core/text'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { MarkedText } from '~/shared/ui/MarkedText'
import { Page } from '~/shared/ui/Page'
import { OwnAssistants } from '~/app/src/settings/claude/OwnAssistants'
import { ServiceGroups } from './ServiceGroups'

const forAdmins = text(
  'ui-settings:integrations.personalAccountInfo',
  'These connections are tied to your personal account. Those of the whole workspace are under <all>Connections</all>.',
)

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
          <MarkedText
            text={t(forAdmins.key, forAdmins.english)}
            marks={{ all: <Link to="/settings/connections" className="font-medium text-primary-text" /> }}
          />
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
