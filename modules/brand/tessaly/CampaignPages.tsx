import { useEffect, useState } from 'react'
import { Link, Navigate, useLocation, useNavigate, useSearchParams } from 'react-router'
import { SecondFactorGate } from '~/modules/auth/services/SecondFactorGate'
import { buildSettings } from '~/packages/core/buildSettings'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { localText } from '~/packages/db/textStore'
import { useActiveMigrationId } from '~/shared/moving/useActiveMigrationId'
import { activatedKey } from './activation'
import { isPreviewPath } from './campaign'
import { EarlyAccessForm, HelpForm } from './CampaignForms'
import { CampaignFrame } from './CampaignFrame'
import { CampaignSignInGate } from './CampaignSignInGate'
import { CampaignWorkspaceView, WelcomeDialog } from './CampaignWorkspaceView'
import { countCampaignUse } from './countCampaignUse'
import { MigrationProgressFlow } from './MigrationProgressFlow'

export const WorkspaceRoute = () => (
  <CampaignSignInGate>
    <SecondFactorGate>
      <CampaignWorkspacePage />
    </SecondFactorGate>
  </CampaignSignInGate>
)

/** The move that brought somebody here, or for review the workspace without one. All others are led home. */
function CampaignWorkspacePage() {
  const { pathname } = useLocation()
  const navigate = useNavigate()
  const [query, setQuery] = useSearchParams()
  const active = useActiveMigrationId()
  // It is forgotten soon after its end, while this page still shows it.
  const [migrationId] = useState(active)
  const [wasActivated] = useState(() => localText.get(activatedKey) === 'true')
  useEffect(() => countCampaignUse('tessaly_migration_workspace_opened'), [])
  const showWelcome = (isShown: boolean) => setQuery(isShown ? { modal: 'welcome' } : {}, { replace: true })
  if (isPreviewPath(pathname)) {
    return (
      <>
        <CampaignWorkspaceView mode="returning" onWelcome={() => showWelcome(true)} />
        {query.get('modal') === 'welcome' && (
          <WelcomeDialog onClose={() => showWelcome(false)} onOpen={() => void navigate('/home')} />
        )}
      </>
    )
  }
  if (migrationId && !wasActivated) return <MigrationProgressFlow migrationId={migrationId} />
  return <Navigate to="/home/redirect" replace />
}

export function SupportRoute() {
  const { t } = useTranslation('studio')
  return (
    <CampaignSignInGate>
      <CampaignFrame
        title={t('tessalyMigrationPreview.support.title', 'Get help with your move')}
        text={t('tessalyMigrationPreview.support.text', 'Tell us what happened. We answer by mail.')}
      >
        {buildSettings.tessaly.supportEmail ? (
          <div className="max-w-form">
            <HelpForm />
          </div>
        ) : (
          <OtherHelp />
        )}
      </CampaignFrame>
    </CampaignSignInGate>
  )
}

export function EarlyAccessRoute() {
  const { t } = useTranslation('studio')
  return (
    <CampaignSignInGate>
      <CampaignFrame
        title={t('tessalyMigrationPreview.comingSoon.title', 'Be among the first')}
        text={t(
          'tessalyMigrationPreview.comingSoon.text',
          'A simplified app for agents is on its way. Tell us what you need, and we let you in early.',
        )}
      >
        {buildSettings.tessaly.supportEmail ? (
          <div className="max-w-form">
            <EarlyAccessForm />
          </div>
        ) : (
          <OtherHelp />
        )}
      </CampaignFrame>
    </CampaignSignInGate>
  )
}

/** Without a mailbox of the campaign the ordinary help answers. */
function OtherHelp() {
  const { t } = useTranslation('studio')
  return (
    <p className="text-base">
      {t('tessalyMigrationPreview.support.elsewhere', 'Nobody reads mail here at the moment.')}{' '}
      <Link to="/auth/help" className="text-primary-text hover:underline">
        {t('tessalyMigrationPreview.support.ask', 'Ask for help')}
      </Link>
    </p>
  )
}
