/*
 * Shows one move by its id and picks the card from its status: under way, arrived, or stopped.
 * MoveProgress loads the move and hands it, with a name to show, to one of the cards below, which
 * load no status themselves. The counts serve both a running and a failed move, and the list of
 * lost files also appears after arrival. From a stopped move people can enqueue the workspace
 * again or write to support.
 */
import { useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { switchWorkspace } from '~/packages/core/workspace/useWorkspaceSwitch'
import type { AnswerOf } from '~/packages/db/answerOf'
import { useSharedQuery } from '~/packages/db/useSharedQuery'
import { isUnderWay } from '~/shared/moving/migration'
import { migrationStatusQuery } from '~/shared/moving/migrationData'
import { MigrationReport } from '~/shared/moving/MigrationReport'
import { useEnqueueWorkspaceMigration } from '~/shared/moving/useLegacyWorkspaces'
import { Accordion } from '~/shared/ui/Accordion'
import { Button } from '~/shared/ui/Button'
import { Progress } from '~/shared/ui/Progress'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import { ToWork } from './ChooseWorkspace'

/**
 * The query can answer with null for a move that cannot be shown. MoveProgress sorts that case out
 * first, so the cards can rely on a move being there.
 */
type Move = NonNullable<AnswerOf<typeof migrationStatusQuery>>

/** How far a workspace is on its way here, what could not come along, and the way into it. */
export function MoveProgress({ id }: { id: string }) {
  const { t } = useTranslation('migration')
  const { data: move, error } = useSharedQuery(migrationStatusQuery(id))
  // Undefined without an error means that the answer is still on its way, so nothing is drawn yet.
  // Null is an answer and goes on to the next check.
  if (move === undefined && !error) return null
  // Catches both an answer of null and an error before any data came. An error that follows
  // earlier data does not get here, and the last known state stays on screen.
  if (!move) {
    return (
      <BrandedAuthCard
        title={t('progress.none', 'This move cannot be shown')}
        text={t('progress.noneText', 'It may belong to somebody else. You find your own in the settings.')}
      >
        <ToWork />
      </BrandedAuthCard>
    )
  }
  // A move without a workspace name yet borrows the name of the old platform, so that the titles
  // still read as sentences.
  const name = move.workspaceName ?? 'Glimmora'
  if (move.status === 'completed') return <Arrived move={move} name={name} />
  if (isUnderWay(move.status)) {
    return (
      <BrandedAuthCard
        title={t('line.begins', '{{name}} is on its way', { name })}
        text={t('progress.goOn', 'You can close this page. We tell you when everything is here.')}
      >
        <Counts move={move} name={name} />
        <ToWork />
      </BrandedAuthCard>
    )
  }
  // Whatever is neither completed nor under way ends here, so a new status would be shown as a
  // failed move until it gets a branch of its own.
  return <Stopped move={move} name={name} />
}

type Props = { move: Move; name: string }

/**
 * Stopped uses this as well, for a move that failed. The line with the phase is then left out,
 * because nothing is going on any more, while the numbers show how far it came.
 */
function Counts({ move, name }: Props) {
  const { t } = useTranslation('migration')
  const { formatNumber } = useLocaleFormat()
  const { createdFolders, totalFolders, importedAssets, failedAssets, totalAssets, phase } = move
  // Folders and files weigh the same in the bar. With 5 of 10 folders, 20 files imported and 5
  // failed of 30, it stands at (5 + 20 + 5) / 40 = 0.75. Failed files count as done, or a move
  // with losses could never fill it; the line for files still says 20 of 30. A total of 0 gives
  // undefined, which avoids dividing by zero.
  const total = totalFolders + totalAssets
  const of = (done: number, all: number) =>
    t('progress.of', '{{done}} of {{total}}', { done: formatNumber(done), total: formatNumber(all) })
  // A phase that is null or not listed here falls back to the words about preparing the workspace.
  const phases: Record<string, string> = {
    folders: t('phase.folders', 'Folders are being made'),
    files: t('phase.files', 'Files are coming over'),
  }
  return (
    <section className="grid gap-3 rounded-lg border bg-card p-4 text-sm">
      {isUnderWay(move.status) && (
        <output className="font-medium">
          {phases[phase ?? ''] ?? t('phase.begins', 'The workspace is being prepared')}
        </output>
      )}
      <Progress label={name} value={total > 0 ? (createdFolders + importedAssets + failedAssets) / total : undefined} />
      <dl className="tnum grid grid-cols-[1fr_auto] gap-y-1 text-muted-foreground">
        <dt>{t('progress.folders', 'Folders')}</dt>
        <dd>{of(createdFolders, totalFolders)}</dd>
        <dt>{t('progress.files', 'Files')}</dt>
        <dd>{of(importedAssets, totalAssets)}</dd>
      </dl>
      <Lost move={move} />
    </section>
  )
}

/** Files that were gone at the old platform, or too large. */
function Lost({ move: { failedAssets, failedNames } }: Pick<Props, 'move'>) {
  const { t } = useTranslation('migration')
  const { formatNumber } = useLocaleFormat()
  // The count decides whether the section appears, and the names only fill it. Two files may share
  // a name, so each key also carries the index.
  if (failedAssets === 0) return null
  return (
    <Accordion
      sections={[
        {
          title: t('progress.lost', 'Files that could not be read: {{number}}', { number: formatNumber(failedAssets) }),
          content: (
            <ul className="mt-2 grid max-h-48 gap-1 overflow-y-auto text-muted-foreground">
              {failedNames.map((file, index) => (
                <li key={`${index} ${file}`} className="wrap-anywhere">
                  {file}
                </li>
              ))}
            </ul>
          ),
        },
      ]}
    />
  )
}

function Arrived({ move, name }: Props) {
  const { t } = useTranslation('migration')
  const { formatNumber } = useLocaleFormat()
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  // The navigation is handed over as a callback, so switchWorkspace determines when Home opens,
  // and Home is not opened from here directly.
  const open = () => switchWorkspace(queryClient, move.workspaceId, () => navigate('/home'))
  return (
    <BrandedAuthCard
      title={t('line.arrived', '{{name}} has arrived', { name })}
      text={t('arrived.files', 'Files that came along: {{number}}', { number: formatNumber(move.importedAssets) })}
    >
      <Button variant="primary" size="lg" loading={false} onClick={open}>
        {t('open', 'Open workspace')}
      </Button>
      <Lost move={move} />
      <ToWork />
    </BrandedAuthCard>
  )
}

function Stopped({ move, name }: Props) {
  const { t } = useTranslation('migration')
  // Hooks have to run on every render, so the reason is worked out for a cancelled move too,
  // although only a failed one shows it.
  const reason = useStoredRefusal(move.errorMessage)
  // Once set, the report takes the place of the button for as long as this card stays mounted.
  const [isAsking, setAsking] = useState(false)
  const { mutate, isPending } = useEnqueueWorkspaceMigration()
  // Only 'cancelled' reads as taken back. It hides the counts and offers to bring the workspace
  // over; every other status gets the reason and "Try again".
  const wasTakenBack = move.status === 'cancelled'
  return (
    <BrandedAuthCard
      title={
        wasTakenBack
          ? t('stopped.back', 'The move of {{name}} was taken back', { name })
          : t('line.failed', '{{name}} could not be brought over', { name })
      }
      text={wasTakenBack ? t('stopped.again', 'You can bring it over again at any time.') : reason}
    >
      {!wasTakenBack && <Counts move={move} name={name} />}
      <Button
        variant="primary"
        size="lg"
        loading={isPending}
        onClick={() => mutate({ legacyWorkspaceId: move.legacyWorkspaceId })}
      >
        {wasTakenBack ? t('bring', 'Bring it over') : t('tryAgain', 'Try again')}
      </Button>
      {isAsking ? (
        <MigrationReport migrationId={move.id} />
      ) : (
        <Button size="lg" onClick={() => setAsking(true)}>
          {t('locked.ask', 'Ask support')}
        </Button>
      )}
      <ToWork />
    </BrandedAuthCard>
  )
}
