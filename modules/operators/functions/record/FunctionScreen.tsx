/*
 * Puts together the page of one function, found by the slug in the address. `FunctionScreen` loads
 * the record and hands it to `RecordPage`, along with the actions its status allows, the strip
 * above, the facts beside and the versions as first tab. A retired function can only be restored
 * from here; any other can be checked, pushed to regions and, unless protected, retired. The
 * actions are mutations from `useFunctionActions`, while pushing and retiring go through dialogs
 * opened by the `dialog` state.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { Archive, ArchiveRestore, GitCompareArrows } from 'lucide-react'
import { useState } from 'react'
import { useParams } from 'react-router'
import { FunctionBadge } from '~/modules/operators/functions/functionColumns'
import { functionList } from '~/modules/operators/functions/functions'
import { functionQuery, functionsPageQuery, type FunctionRecord } from '~/modules/operators/functions/functionsData'
import { RetireDialog } from '~/modules/operators/functions/RetireDialog'
import {
  useRestoreEdgeFunction,
  useRollbackEdgeFunction,
  useRunHealthCheck,
} from '~/modules/operators/functions/useFunctionActions'
import { OperationsStatusPanel } from '~/modules/operators/services/operations/OperationsStatusPanel'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { RecordPage } from '~/shared/records/RecordPage'
import { RecordView } from '~/shared/records/RecordView'
import { Button } from '~/shared/ui/Button'
import { Moment } from '~/shared/ui/Moment'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { PushDialog } from './PushDialog'
import { VersionsPart } from './VersionsPart'

/** One function of the backend, with its versions, rules, calls and events. */
export function FunctionScreen() {
  const { t } = useTranslation('rollout')
  // The fallback only keeps the type a string for the queries and mutations below, since a route
  // parameter may be undefined.
  const { slug = '' } = useParams()
  // Needed so that `RecordPage` can read pages of the list through the same cached query the list
  // is built from.
  const queryClient = useQueryClient()
  // One value for both dialogs, so they can't be open together. Undefined means neither is.
  const [dialog, setDialog] = useState<'retire' | 'push'>()
  // `check` and `restore` are separate mutations because each drives the loading mark of its own
  // button. Which button is there depends on the status of the loaded row.
  const check = useRunHealthCheck()
  const restore = useRestoreEdgeFunction()
  // Shared by both dialogs. They are mounted only while open, so closing one also throws away what
  // was typed into it.
  const close = () => setDialog(undefined)
  return (
    <RecordView
      query={useQuery(functionQuery(slug))}
      failed={t('functions.oneFailed', 'This function could not be loaded')}
      missing={t('functions.missing', 'There is no function of this name')}
      list={functionList}
    >
      {(row) => (
        <>
          <RecordPage
            kind="edge function"
            id={row.function_slug}
            title={row.function_slug}
            badge={<FunctionBadge row={row} />}
            list={functionList}
            readPage={(state) => queryClient.fetchQuery(functionsPageQuery(state))}
            firstTab={t('functions.versions', 'Versions')}
            actions={
              row.status === 'deprecated' ? (
                <Button icon={ArchiveRestore} loading={restore.isPending} onClick={() => restore.mutate(slug)}>
                  {t('functions.restore', 'Restore')}
                </Button>
              ) : (
                <Button variant="primary" loading={check.isPending} onClick={() => check.mutate(slug)}>
                  {t('functions.check', 'Check')}
                </Button>
              )
            }
            menu={
              row.status === 'deprecated'
                ? undefined
                : [
                    {
                      label: t('functions.push', 'Push to regions…'),
                      icon: GitCompareArrows,
                      // Only opens the dialog; nothing is sent to other regions until it is
                      // confirmed there.
                      onSelect: () => setDialog('push'),
                    },
                    !row.is_protected && {
                      label: t('functions.retireIt', 'Retire…'),
                      icon: Archive,
                      danger: true,
                      // For a protected function the whole entry is `false` instead of an object,
                      // so the menu given to `RecordPage` can hold a `false` in this place.
                      onSelect: () => setDialog('retire'),
                    },
                  ]
            }
            progress={<OlderStrip row={row} />}
            details={<Facts row={row} />}
          >
            <VersionsPart row={row} />
          </RecordPage>
          {dialog === 'retire' && <RetireDialog slug={slug} onClose={close} />}
          {dialog === 'push' && <PushDialog slug={slug} onClose={close} />}
        </>
      )}
    </RecordView>
  )
}

/** Whoever opens a function that was rolled back or retired reads so first. */
function OlderStrip({ row }: { row: FunctionRecord }) {
  // The hooks stand above the early return for retired functions, because the status can change
  // while the strip stays mounted.
  const { t } = useTranslation('rollout')
  // Going back to the current version is the same operation as a rollback, only with the current
  // version as its target.
  const forward = useRollbackEdgeFunction()
  // Renamed to the argument names the rollback mutation takes. With `chosen_version` 4 and
  // `current_version` 6 the strip says that version 4 is running, and its button asks for version
  // 6.
  const { function_slug: functionSlug, chosen_version, current_version: versionNumber } = row
  // A retired function shows just the stored reason. The operations panel and the way back to the
  // current version are for functions still in service, so they are skipped.
  if (row.status === 'deprecated') return <p className="pb-3 text-sm text-muted-foreground">{row.deprecated_reason}</p>
  return (
    <>
      <div className="[--part-margin:0px] empty:hidden">
        <OperationsStatusPanel />
      </div>
      {chosen_version !== null && (
        <div className="mb-3 flex flex-wrap items-center gap-3 rounded-lg bg-amber-soft px-4 py-2 text-sm text-amber-text">
          <span className="min-w-0 flex-1">
            {t('functions.answersOlder', 'Version {{version}} is running, not the current one.', {
              version: chosen_version,
            })}
          </span>
          <Button size="sm" loading={forward.isPending} onClick={() => forward.mutate({ functionSlug, versionNumber })}>
            {t('functions.toPresent', 'Back to version {{version}}', { version: versionNumber })}
          </Button>
        </div>
      )}
    </>
  )
}

/**
 * Fills the details beside the tabs from the loaded row alone, without a query of its own. The AI
 * summary is preferred and the description stands in when there is none. `matches_source` has
 * three values, and null is tested first: it means the source can't be compared here, and being
 * falsy it would otherwise read as a difference. The problem line appears only when the last check
 * left a note.
 */
function Facts({ row }: { row: FunctionRecord }) {
  // The language is needed for writing the number of callers; dates are left to `Moment`.
  const { t, i18n } = useTranslation('rollout')
  return (
    <>
      {(row.ai_summary ?? row.description) && <p className="mb-4 text-sm">{row.ai_summary ?? row.description}</p>}
      <PropertyList>
        <Property isKey label={t('functions.category', 'Area')} value={row.category} show={(value) => value} />
        <Property
          isKey
          label={t('functions.lastCall', 'Last call')}
          value={row.last_invoked_at}
          show={(at) => at && <Moment value={at} />}
        />
        <Property
          label={t('functions.callersHere', 'Files that call it')}
          value={row.callers}
          show={(value) => value.toLocaleString(i18n.language)}
        />
        <Property
          label={t('functions.lastCheck', 'Last check')}
          value={row.last_health_at}
          show={(at) => at && <Moment value={at} />}
        />
        {row.last_health_note && (
          <Property label={t('functions.problem', 'Problem')} value={row.last_health_note} show={(value) => value} />
        )}
        <Property
          label={t('functions.source', 'Source')}
          value={row.matches_source}
          show={(matches) =>
            matches === null
              ? t('functions.noSource', 'Not available here')
              : matches
                ? t('functions.same', 'The same')
                : t('functions.differs', 'Differs from source')
          }
        />
        <Property
          label={t('functions.ai', 'Uses AI')}
          value={row.uses_ai_gateway}
          show={(uses) => (uses ? t('functions.yes', 'Yes') : t('functions.no', 'No'))}
        />
      </PropertyList>
    </>
  )
}
