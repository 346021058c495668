/*
 * Draws the opened workspace as a list of features with their readiness, followed by buttons that
 * lead on, and beside it the dialog that greets people. Neither part keeps state: the parent
 * decides which mode is shown, whether the dialog is there, and what opening a page means. The
 * list comes from campaignFeatures and the addresses from campaignTarget, so a new feature or
 * target is added there and not here.
 */
import { useLocation } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { buildSettings } from '~/packages/core/buildSettings'
import { campaignFeatures, campaignTarget, type CampaignLink } from './campaign'
import { CampaignCtaButton } from './CampaignCtaButton'
import { CampaignFrame } from './CampaignFrame'
import { campaignAccent } from './CampaignThemeStyle'
import { MigrationStatusBadge } from './MigrationStatusBadge'

type Props = {
  /** Opened a moment ago, or looked at again. */
  mode: 'activated' | 'returning'
  /** The name of the workspace, where one came over. */
  name?: string
  /** Opens a page in the workspace that came over, where the person is in another one or in none. */
  onOpen?: (address: string) => void
  /**
   * Called by the button that asks what is new. The view doesn't render WelcomeDialog itself; the
   * parent has to do so.
   */
  onWelcome: () => void
}

/** The workspace as the campaign shows it: what is ready, what is to come, and where to begin. */
export function CampaignWorkspaceView({ mode, name, onOpen, onWelcome }: Props) {
  const { t } = useTranslation('studio')
  const { pathname } = useLocation()
  // Without onOpen this yields undefined, so the button gets no click handler and has just its
  // linkKey to go by. With it, the address is worked out at the click: 'TEMPLATES_URL' hands
  // '/brand/studio/templates' to onOpen.
  const opens = (link: CampaignLink) => onOpen && (() => onOpen(campaignTarget(link, pathname)))
  // The name counts only just after activation. In the 'returning' mode the title is the same with
  // or without one.
  const title =
    mode === 'returning'
      ? t('tessalyMigrationPreview.workspace.again', 'Your new workspace')
      : name
        ? t('tessalyMigrationPreview.workspace.openNamed', '{{name}} is open', { name })
        : t('tessalyMigrationPreview.workspace.open', 'Your workspace is open')
  // Only the buttons for projects and templates go through onOpen, because their pages lie inside
  // the workspace. The one for early access depends on a configured supportEmail, the address that
  // draftLink writes to. The help button stays without it, since SUPPORT_URL has a page of its own
  // to fall back on.
  return (
    <CampaignFrame
      title={title}
      text={t('tessalyMigrationPreview.workspace.text', 'This is what you can use today, and what comes next.')}
    >
      <ul className="grid gap-3 sm:grid-cols-2">
        {campaignFeatures.map(({ id, status, label, note }) => (
          <li key={id} className="flex items-start gap-3 rounded-lg border bg-card p-4">
            <span className="min-w-0 flex-1">
              <span className="block font-semibold">{t(label.key, label.english)}</span>
              <span className="mt-1 block text-sm text-muted-foreground">{t(note.key, note.english)}</span>
            </span>
            <MigrationStatusBadge status={status} size="sm" />
          </li>
        ))}
      </ul>
      <div className="mt-8 flex flex-wrap gap-3">
        <CampaignCtaButton linkKey="MIGRATION_URL" onClick={opens('MIGRATION_URL')}>
          {t('tessalyMigrationPreview.workspace.projects', 'See my projects')}
        </CampaignCtaButton>
        <CampaignCtaButton linkKey="TEMPLATES_URL" variant="outline" onClick={opens('TEMPLATES_URL')}>
          {t('tessalyMigrationPreview.workspace.templates', 'Browse templates')}
        </CampaignCtaButton>
        {buildSettings.tessaly.supportEmail && (
          <CampaignCtaButton linkKey="EARLY_ACCESS_URL" variant="outline">
            {t('tessalyMigrationPreview.workspace.early', 'Ask for early access')}
          </CampaignCtaButton>
        )}
        <CampaignCtaButton linkKey="SUPPORT_URL" variant="outline">
          {t('tessalyMigrationPreview.workspace.help', 'Get help')}
        </CampaignCtaButton>
        <Button size="lg" variant="ghost" onClick={onWelcome}>
          {t('tessalyMigrationPreview.workspace.tour', 'What is new here?')}
        </Button>
      </div>
    </CampaignFrame>
  )
}

/**
 * The dialog is visible for as long as the parent renders it, so onClose has to make the parent
 * stop. onOpen runs for the main action and is separate from closing: MigrationProgressFlow uses
 * it to switch to the workspace and go to '/home'.
 */
type WelcomeProps = { onClose: () => void; onOpen: () => void }

/** Greets people in their new workspace. */
export function WelcomeDialog({ onClose, onOpen }: WelcomeProps) {
  const { t } = useTranslation('studio')
  return (
    <Dialog
      size="sm"
      accent={campaignAccent}
      title={t('tessalyMigrationPreview.welcome.title', 'Welcome to your new workspace')}
      text={t(
        'tessalyMigrationPreview.welcome.text',
        'Your projects and files are in their folders. Templates, chat and calendar wait beside them.',
      )}
      onClose={onClose}
      action={{ label: t('tessalyMigrationPreview.welcome.begin', 'Begin'), onClick: onOpen }}
    />
  )
}
