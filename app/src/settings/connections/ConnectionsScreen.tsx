import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { text } from '~/packages/core/text'
import { MarkedText } from '~/shared/ui/MarkedText'
import { Page } from '~/shared/ui/Page'
import { ServiceGroups } from './ServiceGroups'

const intro = text(
  'ui-settings:connections.text',
  'Services that the whole workspace uses. Your own accounts are under <own>My Connections</own>.',
)

/** The outside services that the whole workspace uses. */
export function ConnectionsScreen() {
  const { t } = useTranslation('ui-settings')
  return (
    <Page title={t('connections.title', 'Connections')} width="form">
      <p className="mb-6 text-sm text-muted-foreground">
        <MarkedText
          text={t(intro.key, intro.english)}
          marks={{ own: <Link to="/settings/my-connections" className="font-medium text-primary-text" /> }}
        />
      </p>
      <ServiceGroups owner="workspace" />
    </Page>
  )
}
