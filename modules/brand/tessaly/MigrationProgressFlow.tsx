/*
 * Leads through three stages that only go forward: the progress of the move, a short pause once it
 * is completed, and the opened workspace with its greeting. The shared query supplies the move,
 * and its status starts the second stage; a timer or a click in TransitionView starts the third
 * through activate. From there, pages open only after the app has switched to the workspace that
 * came over. A move that is missing or no longer under way ends in StatusView as stopped, with a
 * way to get help.
 */
import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState } from 'react'
import { useNavigate } from 'react-router'
import { buildSettings } from '~/packages/core/buildSettings'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { switchWorkspace } from '~/packages/core/workspace/useWorkspaceSwitch'
import { localText } from '~/packages/db/textStore'
import { useSharedQuery } from '~/packages/db/useSharedQuery'
import { isUnderWay, type MigrationStatus } from '~/shared/moving/migration'
import { migrationStatusQuery } from '~/shared/moving/migrationData'
import { Button } from '~/shared/ui/Button'
import { Progress } from '~/shared/ui/Progress'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import { activatedKey } from './activation'
import { CampaignCtaButton } from './CampaignCtaButton'
import { HelpDialog } from './CampaignForms'
import { CampaignFrame } from './CampaignFrame'
import { CampaignWorkspaceView, WelcomeDialog } from './CampaignWorkspaceView'

type Stage = 'status' | 'transition' | 'activation'

/** Follows a move from its progress over the moment when it has arrived into the opened workspace. */
export function MigrationProgressFlow({ migrationId }: { migrationId: string }) {
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const { data: move, error } = useSharedQuery(migrationStatusQuery(migrationId))
  // Kept apart from the status of the move, because the last two stages share the status
  // 'completed' and differ only in what has happened on this page.
  const [stage, setStage] = useState<Stage>('status')
  const [isWelcomed, setWelcomed] = useState(false)
  // Setting state while rendering makes React discard this result and render again before anything
  // is shown. The check on 'status' stops that from looping and keeps later query results from
  // pulling the flow back. It also means that a 'completed' move never appears below as a failure.
  if (stage === 'status' && move?.status === 'completed') setStage('transition')

  const openWorkspace = async (address: string) => {
    // The switch has to come first, or the address would open in the workspace the person was in
    // before. If it doesn't succeed, or no move is loaded, the page stays where it is.
    if (move && (await switchWorkspace(queryClient, move.workspaceId))) await navigate(address)
  }
  const activate = () => {
    // Written here and not on completion, so somebody who leaves during the transition hasn't yet
    // been marked as having opened the workspace.
    localText.set(activatedKey, 'true')
    setStage('activation')
    setWelcomed(true)
  }
  if (stage === 'transition') return <TransitionView name={move?.workspaceName} onOpen={activate} />
  if (stage === 'activation') {
    return (
      <>
        <CampaignWorkspaceView
          mode="activated"
          name={move?.workspaceName}
          onOpen={(address) => void openWorkspace(address)}
          onWelcome={() => setWelcomed(true)}
        />
        {isWelcomed && <WelcomeDialog onClose={() => setWelcomed(false)} onOpen={() => void openWorkspace('/home')} />}
      </>
    )
  }
  // Undefined without an error means that the query is still loading, so nothing is drawn yet. A
  // null move, or an error without data, goes on to StatusView and is shown there as stopped.
  if (move === undefined && !error) return null
  return <StatusView move={move ?? undefined} isFailed={!move || !isUnderWay(move.status)} />
}

/**
 * In milliseconds: the transition stays for four seconds unless the button is pressed sooner.
 */
const shownFor = 4000

/** Goes on by itself. */
function TransitionView({ name, onOpen }: { name: string | undefined; onOpen: () => void }) {
  const { t } = useTranslation('studio')
  // The parent passes a new function with each render. As an effect event the timer calls the
  // latest one, while the effect need not depend on it and so doesn't start the four seconds anew.
  const goOn = useEffectEvent(onOpen)
  useEffect(() => {
    const timer = setTimeout(() => goOn(), shownFor)
    // A click on the button changes the stage and unmounts this view, which clears the timer, so
    // activation doesn't run a second time.
    return () => clearTimeout(timer)
  }, [])
  return (
    <CampaignFrame
      hasNavigation={false}
      title={
        name
          ? t('tessalyMigrationPreview.transition.named', '{{name}} has arrived', { name })
          : t('tessalyMigrationPreview.transition.title', 'Everything has arrived')
      }
      text={t('tessalyMigrationPreview.transition.text', 'Your workspace opens in a moment.')}
    >
      <Button variant="primary" size="lg" onClick={onOpen}>
        {t('tessalyMigrationPreview.transition.open', 'Open workspace')}
      </Button>
    </CampaignFrame>
  )
}

/** How far the move is, or that it has failed and who helps. */
function StatusView({ move, isFailed }: { move: MigrationStatus | undefined; isFailed: boolean }) {
  const { t } = useTranslation('studio')
  const { formatNumber } = useLocaleFormat()
  const [isAsking, setAsking] = useState(false)
  // The stored error message is turned into a text for the reader. Where that yields nothing, the
  // general text about a stopped move takes its place.
  const reason = useStoredRefusal(move?.errorMessage)
  // Without a move both counts are 0 and the phase is undefined, so the rest of the view can do
  // without further checks.
  const { importedAssets = 0, totalAssets = 0, phase } = move ?? {}
  const phases: Record<string, string> = {
    folders: t('tessalyMigrationPreview.phase.folders', 'Your folders are being made'),
    files: t('tessalyMigrationPreview.phase.files', 'Your files are coming over'),
  }
  // A phase that is missing or not in the table reads as preparation, so an unknown one still gets
  // a sentence.
  const current = phases[phase ?? ''] ?? t('tessalyMigrationPreview.phase.begins', 'Your workspace is being prepared')
  // With a mailbox the help button opens HelpDialog on this page. Without one it gets no click
  // handler and has just its linkKey.
  const hasMailbox = Boolean(buildSettings.tessaly.supportEmail)
  // The bar takes a share: 30 of 120 files gives 0.25. While the total is still 0, dividing would
  // give NaN, so a running move passes undefined for a share not yet known and a stopped one
  // passes 0. The line with the current phase is left out once the move has stopped.
  return (
    <CampaignFrame
      title={
        isFailed
          ? t('tessalyMigrationPreview.progress.failed', 'Your move has stopped')
          : t('tessalyMigrationPreview.progress.title', 'Your work is on its way')
      }
      text={
        isFailed
          ? (reason ??
            t('tessalyMigrationPreview.progress.failedText', 'What has arrived is safe. We help you with the rest.'))
          : t('tessalyMigrationPreview.progress.text', 'You can close this page and come back at any time.')
      }
    >
      <section className="grid gap-3 rounded-lg border bg-card p-5">
        {!isFailed && (
          <output className="flex items-center gap-2 font-medium">
            <span className="tessaly-urgency-dot" aria-hidden />
            {current}
          </output>
        )}
        <Progress
          label={t('tessalyMigrationPreview.progress.title', 'Your work is on its way')}
          value={totalAssets > 0 ? importedAssets / totalAssets : isFailed ? 0 : undefined}
        />
        <p className="tnum text-sm text-muted-foreground">
          {t('tessalyMigrationPreview.progress.files', '{{done}} of {{total}} files', {
            done: formatNumber(importedAssets),
            total: formatNumber(totalAssets),
          })}
        </p>
      </section>
      <div className="mt-6">
        <CampaignCtaButton
          linkKey="SUPPORT_URL"
          variant={isFailed ? 'default' : 'outline'}
          onClick={hasMailbox ? () => setAsking(true) : undefined}
        >
          {t('tessalyMigrationPreview.workspace.help', 'Get help')}
        </CampaignCtaButton>
      </div>
      {isAsking && <HelpDialog onClose={() => setAsking(false)} />}
    </CampaignFrame>
  )
}
