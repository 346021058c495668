/*
 * Shows the report of one brand change in a sheet that is open as long as the address carries a
 * `change` parameter. The job id from there feeds a query that repeats while the job runs, and its
 * outcomes are split into designs that were changed and designs that were left, each drawn by the
 * same list component. Undoing starts a second job and puts its id into the address, so the same
 * sheet then reports on the undo. Closing removes the parameter, and nothing is rendered without
 * it.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { Undo2 } from 'lucide-react'
import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { TextLink } from '~/shared/ui/TextLink'
import { EmptyState } from '~/shared/ui/EmptyState'
import { MarkedText } from '~/shared/ui/MarkedText'
import { Moment } from '~/shared/ui/Moment'
import { Progress } from '~/shared/ui/Progress'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { type Outcome, outcomesQuery, publishedQuery, sharedFilmsQuery } from './outcomes'
import { useRedraw } from './useRedraw'
import { useUseAddress } from './useUseAddress'

/** What became of the designs after a change of the brand that the address names, with the way to take it back. */
export function ChangeReport() {
  const { t } = useTranslation('brand')
  const [params, setParams] = useSearchParams()
  const jobId = params.get('change')
  const isMobile = useIsMobile()
  // Without an id the key falls back to an empty string, but `enabled` keeps that query from being
  // sent.
  const query = useQuery({
    ...outcomesQuery(jobId ?? ''),
    enabled: jobId !== null,
    // Asks again every two seconds only while the last answer says "running". Any other status, or
    // a job that was not found, ends the polling.
    refetchInterval: ({ state }) => (state.data?.status === 'running' ? 2000 : false),
  })
  const redraw = useRedraw()
  const workspaceId = useWorkspaceId()
  // Changes only its own parameter, so whatever else the address carries stays. Null closes the
  // sheet.
  const showJob = (id: string | null) =>
    setParams((before) => {
      if (id) before.set('change', id)
      else before.delete('change')
      return before
    })
  const undo = useMutation({
    meta: { failureTitle: t('uses.notUndone', 'The change could not be undone') },
    // The id of the new job is made here, while `undo` names the job to take back. The button that
    // calls this is rendered only when there is a `jobId`, so null is not sent.
    mutationFn: () =>
      callFunction('apply-brand-change', { id: crypto.randomUUID(), workspace_id: workspaceId, undo: jobId }),
    onSuccess: ({ id }) => {
      // From here on the sheet follows the undo job instead of the one it took back, and `redraw`
      // gets that new id too.
      showJob(id)
      redraw(id)
    },
  })
  // This return has to stay below all hooks, as React needs them in the same order on each render,
  // with or without a job.
  if (!jobId) return null
  // Empty until the job has loaded, and the sheet then falls back to its general title.
  const name = query.data?.title ?? ''
  // An undo gets a title of its own and no undo button, so it cannot be taken back from here.
  const isUndone = query.data?.kind === 'brand_undo'
  // A version number in `after` is what marks a design as changed. The second list is whatever is
  // not in this one, compared by object identity, so these entries must be filtered and not
  // copied.
  const changed = query.data?.outcomes.filter(({ after }) => after !== undefined) ?? []
  return (
    <Sheet
      side={isMobile ? 'bottom' : 'end'}
      title={
        isUndone ? t('uses.undone', '“{{name}}” as before', { name }) : name || t('uses.report', 'Updated designs')
      }
      onClose={() => showJob(null)}
      footer={
        query.data &&
        query.data.status !== 'running' &&
        !isUndone &&
        changed.length > 0 && (
          <Button icon={Undo2} loading={undo.isPending} onClick={() => undo.mutate()}>
            {t('uses.undo', 'Undo in all designs')}
          </Button>
        )
      }
    >
      <div className="px-4 py-4">
        <QueryView query={query} size="panel">
          {(job) =>
            job ? (
              <div className="grid gap-4">
                {job.status === 'running' && (
                  <Progress label={t('uses.running', 'Designs are being updated')} value={(job.progress ?? 0) / 100} />
                )}
                {job.status === 'failed' && (
                  <p role="alert" className="text-sm text-destructive">
                    {t('uses.gaveUp', 'This was not finished. Designs that are not listed here are as they were.')}
                  </p>
                )}
                <Outcomes title={t('uses.changed', 'Updated')} outcomes={changed} />
                <Outcomes
                  title={t('uses.left', 'Left as they were')}
                  outcomes={job.outcomes.filter((one) => !changed.includes(one))}
                />
              </div>
            ) : (
              <EmptyState size="panel" title={t('uses.reportGone', 'This change is no longer here')} />
            )
          }
        </QueryView>
      </div>
    </Sheet>
  )
}

function Outcomes({ title, outcomes }: { title: string; outcomes: Outcome[] }) {
  const { t } = useTranslation('brand')
  const addressOf = useUseAddress()
  // Keeps the ids of outcomes marked `isAhead`: of a design with the mark and one without it, only
  // the first is looked up. With none left, both queries below stay disabled and their lists
  // empty.
  const online = outcomes.flatMap(({ id, isAhead }) => (isAhead ? id : []))
  const { data: sites = [] } = useQuery({ ...publishedQuery(online), enabled: online.length > 0 })
  const { data: films = [] } = useQuery({ ...sharedFilmsQuery(online), enabled: online.length > 0 })
  /** Whose visitors still see it as it was. */
  const siteBehind = ({ id, after = 0 }: Outcome) =>
    sites.find((site) => site.canvas_design_id === id && (site.published_version ?? 0) < after)
  // Keyed by the `left` code of an outcome. The schema accepts any string there, so a code that is
  // missing here is shown with the text of `failed`.
  const reasons: Record<string, string> = {
    refused: t('uses.mayNot', 'You may not change this design'),
    locked: t('uses.locked', 'Locked'),
    'saved-since': t('uses.savedSince', 'Somebody has worked on it since'),
    unchanged: t('uses.unchanged', 'It no longer shows this'),
    unpublished: t('uses.unpublished', 'It has other changes that are not published yet'),
    gone: t('uses.gone', 'It was deleted'),
    failed: t('uses.broken', 'It could not be changed'),
  }
  // An empty group shows no heading either. It comes after the hooks, which must run even for an
  // empty list.
  if (outcomes.length === 0) return null
  return (
    <section aria-label={title}>
      <h3 className="text-sm font-medium">{title}</h3>
      <ul>
        {outcomes.map((outcome) => {
          // An outcome without a kind counts as a design. One with `portal`, or one left as
          // "unpublished", is linked as a portal whatever its kind says.
          const { id, name, kind = 'design', left, portal } = outcome
          // With `after` 7, a site published at version 6 gets the hint and one at 7 does not. A
          // site without a version counts as 0, and so does a missing `after`, which therefore
          // gives no hint.
          const behind = siteBehind(outcome)
          const film = films.find((one) => one.id === id)
          return (
            <li key={id} className="border-b py-2.5 text-sm last:border-0">
              {name && left !== 'gone' ? (
                <TextLink
                  isPlain
                  isStrong
                  to={addressOf({ id, kind: portal || left === 'unpublished' ? 'portal' : kind })}
                >
                  {name}
                </TextLink>
              ) : (
                name || t('assetImpact.notYours', 'Somebody else’s design')
              )}
              {left && <span className="block text-xs text-muted-foreground">{reasons[left] ?? reasons.failed}</span>}
              {film?.shared_film_at && (
                <span className="block text-xs text-amber-text">
                  <MarkedText
                    text={t('videos:visitors.exported', 'Links play the video as it was exported {{when}}')}
                    values={{ when: <Moment value={film.shared_film_at} /> }}
                  />
                </span>
              )}
              {behind && (
                <span className="block">
                  <TextLink size="xs" to={`/customers/websites/${behind.id}`}>
                    {t('portals:builder.atPublishing', 'Visitors see this after “Publish changes”')}
                  </TextLink>
                </span>
              )}
            </li>
          )
        })}
      </ul>
    </section>
  )
}
