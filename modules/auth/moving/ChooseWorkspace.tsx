/*
 * Lets somebody pick one of their workspaces at the old platform and start its move. The query
 * string holds the state: without a known workspace id the list shows, with one the view of what
 * comes along, and once a migrationId is set MoveScreen shows the progress instead. Picking a row
 * and starting a move therefore only rewrite the address, and the back button and a reload work
 * with it.
 */
import { ChevronRight } from 'lucide-react'
import { Link, useSearchParams } from 'react-router'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isUnderWay } from '~/shared/moving/migration'
import type { LegacyWorkspace } from '~/shared/moving/migrationData'
import { useCameFromGlimmora } from '~/shared/moving/useCameFromGlimmora'
import { useEnqueueWorkspaceMigration, useLegacyWorkspaces } from '~/shared/moving/useLegacyWorkspaces'
import { useWhatComesAlong } from '~/shared/moving/useWhatComesAlong'
import { AppIconTile } from '~/shared/ui/AppIconTile'
import { Button } from '~/shared/ui/Button'
import { ErrorState } from '~/shared/ui/ErrorState'
import { Skeleton } from '~/shared/ui/Skeleton'

/** First which workspace, then what comes along with it. The address names the chosen one. */
export function ChooseWorkspace() {
  const { t } = useTranslation('migration')
  const [query, setQuery] = useSearchParams()
  const { data, isError, refetch } = useLegacyWorkspaces()
  const isKnownThere = useCameFromGlimmora()
  const there = data?.workspaces ?? []
  // The id from the address counts only if the loaded list contains it. While the list loads, or
  // with an id that is not in it, this is undefined and the code below goes on without a choice.
  const chosen = there.find(({ legacyWorkspaceId }) => legacyWorkspaceId === query.get('workspace'))
  const choose = (workspace: LegacyWorkspace) => {
    const { migrationId, migrationStatus, legacyWorkspaceId } = workspace
    // A move that runs or is done leads to its progress by migrationId. A failed or cancelled one,
    // or a workspace never moved, leads to the view where a move can begin, so a row that says
    // "Stopped on its way" can be started again.
    const isKnown = migrationId && (isUnderWay(migrationStatus) || migrationStatus === 'completed')
    // Passing an object replaces the whole query, so workspace and migrationId do not stand in the
    // address together.
    setQuery(isKnown ? { migrationId } : { workspace: legacyWorkspaceId })
  }
  if (chosen) return <WhatComes workspace={chosen} isOneOfMany={there.length > 1} />
  // Only people known at the old platform see the skeleton or the error. For the others missing
  // data counts as an empty list, and they get the answer below that there is nothing to bring
  // over.
  if (isKnownThere && !data) {
    return (
      <BrandedAuthCard title={t('choose.title', 'Bring your old workspace over')}>
        {isError ? (
          <ErrorState
            title={t('choose.failed', 'Your old workspaces could not be found')}
            text={t('choose.failedText', 'Glimmora does not answer at the moment.')}
            onRetry={() => void refetch()}
          />
        ) : (
          <Skeleton rows={3} size="panel" />
        )}
      </BrandedAuthCard>
    )
  }
  // This has to come after the check for missing data, because the list is also empty while
  // nothing has loaded.
  if (there.length === 0) {
    return (
      <BrandedAuthCard
        title={t('choose.none', 'There is nothing to bring over')}
        text={t('choose.noneText', 'No workspace at Glimmora belongs to the address you are signed in with.')}
      >
        <ToWork />
      </BrandedAuthCard>
    )
  }
  return (
    <BrandedAuthCard
      title={t('choose.title', 'Bring your old workspace over')}
      text={t('choose.text', 'Which one do you want to have here?')}
    >
      <ul className="divide-y rounded-lg border bg-card">
        {there.map((workspace) => (
          <li key={workspace.legacyWorkspaceId}>
            <button
              type="button"
              onClick={() => choose(workspace)}
              className="ring-inset-focus flex w-full items-center gap-3 p-4 text-start hover:bg-hover"
            >
              <AppIconTile name={workspace.name} size={36} />
              <span className="min-w-0 flex-1">
                <span className="block text-base font-semibold wrap-anywhere">{workspace.name}</span>
                <StateOf workspace={workspace} />
              </span>
              <ChevronRight size={18} aria-hidden className="shrink-0 text-muted-foreground" />
            </button>
          </li>
        ))}
      </ul>
      <ToWork />
    </BrandedAuthCard>
  )
}

function StateOf({ workspace: { migrationStatus, plan } }: { workspace: LegacyWorkspace }) {
  const { t } = useTranslation('migration')
  // The state of a move goes before the plan: a completed move reads "Already here" whatever the
  // plan is. With any other status, such as none or cancelled, the plan is shown.
  const words = isUnderWay(migrationStatus)
    ? t('state.underWay', 'On its way')
    : migrationStatus === 'completed'
      ? t('state.here', 'Already here')
      : migrationStatus === 'failed'
        ? t('state.failed', 'Stopped on its way')
        : plan
  // Without a plan there are no words, and the row shows the name alone.
  return words && <span className="block text-sm text-muted-foreground">{words}</span>
}

function WhatComes({ workspace, isOneOfMany }: { workspace: LegacyWorkspace; isOneOfMany: boolean }) {
  const { t } = useTranslation('migration')
  // Only the setter is needed, as the parent has already read the address and hands the workspace
  // down.
  const setQuery = useSearchParams()[1]
  const whatComesAlong = useWhatComesAlong()
  const { mutate, isPending } = useEnqueueWorkspaceMigration()
  const { legacyWorkspaceId, name } = workspace
  // The new migrationId takes the place of the workspace in the address, which makes MoveScreen
  // swap this view for the progress. With replace, going back does not return to a button that
  // would start the same move again.
  const begin = () =>
    mutate({ legacyWorkspaceId }, { onSuccess: ({ migrationId }) => setQuery({ migrationId }, { replace: true }) })
  return (
    <BrandedAuthCard title={t('look.title', 'Bring {{name}} over', { name })} text={whatComesAlong(workspace)}>
      <p className="text-center text-sm text-muted-foreground">
        {t('look.stays', 'Everything also stays at Glimmora. You can take the move back later.')}
      </p>
      <Button variant="primary" size="lg" loading={isPending} onClick={begin}>
        {t('bring', 'Bring it over')}
      </Button>
      {isOneOfMany ? (
        <Button size="lg" onClick={() => setQuery({})}>
          {t('look.other', 'Choose another one')}
        </Button>
      ) : (
        <ToWork />
      )}
    </BrandedAuthCard>
  )
}

/**
 * MoveProgress ends its cards with this link too, so a change here shows in both views.
 */
export function ToWork() {
  const { t } = useTranslation('migration')
  return (
    <p className="text-center text-sm">
      <Link to="/home" className="touch-target relative rounded-xs text-primary-text hover:underline">
        {t('toWork', 'Back to my work')}
      </Link>
    </p>
  )
}
