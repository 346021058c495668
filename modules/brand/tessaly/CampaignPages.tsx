import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { Link, Navigate, useLocation, useNavigate, useSearchParams } from 'react-router'
import { SecondFactorGate } from '~/modules/auth/services/SecondFactorGate'
import { useAuth } from '~/modules/auth/services/useAuth'
import { buildSettings } from '~/packages/core/buildSettings'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { localText } from '~/packages/db/textStore'
import { latestMoveQuery } from '~/shared/moving/migrationData'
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
  const [watched] = useState(active)
  const [wasActivated] = useState(() => localText.get(activatedKey) === 'true')
  const { user } = useAuth()
  const isPreview = isPreviewPath(pathname)
  // Whoever signs in from the campaign's link may have begun in another tab, or on another day.
  const isUnknown = !isPreview && !wasActivated && !watched
  const latest = useQuery({
    ...latestMoveQuery(user?.id ?? ''),
    enabled: isUnknown && user !== null,
    staleTime: Infinity,
  })
  const migrationId = watched ?? latest.data?.[0]?.id
  useEffect(() => countCampaignUse('tessaly_migration_workspace_opened'), [])
  const showWelcome = (isShown: boolean) => setQuery(isShown ? { modal: 'welcome' } : {}, { replace: true })
  if (isPreview) {
    return (
      <>
        <CampaignWorkspaceView mode="returning" onWelcome={() => showWelcome(true)} />
        {query.get('modal') === 'welcome' && (
          <WelcomeDialog onClose={() => showWelcome(false)} onOpen={() => void navigate('/home')} />
        )}
      </>
    )
  }
  if (isUnknown && latest.isPending) return null
  if (migrationId && !wasActivated) return <MigrationProgressFlow migrationId={migrationId} />
  return <Navigate to="/home/redirect" replace />
}

export function SupportRoute() {
  const { t } = useTranslation('studio')
  return (
    <CampaignSignInGate>
      <CampaignFrame
        title={t('tessalyMigrationPreview.support.title', 'Get help with your move')}
        text={t('tessalyMigrationPreview.support.text', 'Tell us what happened. We answer by email.')}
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
      {t('tessalyMigrationPreview.support.elsewhere', 'Nobody reads email here at the moment.')}{' '}
      <Link to="/auth/help" className="text-primary-text hover:underline">
        {t('tessalyMigrationPreview.support.ask', 'Ask for help')}
      </Link>
    </p>
  )
}
