import { comma } from '~/packages/core/languages/comma'
import { useInfiniteQuery, useMutation } from '@tanstack/react-query'
import { History } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { jsonObject } from '~/packages/db/jsonObject'
import { Person } from '~/shared/people/Person'
import { Button } from '~/shared/ui/Button'
import { dayOf } from '~/packages/core/time/days'
import { nearDay } from '~/shared/ui/days'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { Skeleton } from '~/shared/ui/Skeleton'
import { useToday } from '~/shared/ui/useToday'
import { HistoryGroups } from './HistoryGroups'
import { type FormerPage, LookDialog } from './LookDialog'
import { type DesignVersion, pictureOf, restingVersions } from '~/shared/editor/versions/versions'
import { versionsQuery } from '~/shared/editor/versions/versionsData'

type Props = {
  projectId: string
  /** Puts an earlier version in the place of the present one. */
  onChoose: (version: DesignVersion) => Promise<void>
  /** How an earlier version looked, where that can be shown. */
  readPages?: (version: DesignVersion) => Promise<FormerPage[]>
  onClose: () => void
}

/** What a project looked like before, to look at and to go back to. */
export function VersionsSheet({ projectId, onChoose, readPages, onClose }: Props) {
  const { t } = useTranslation('projects')
  const query = useInfiniteQuery(versionsQuery(projectId))
  const versions = query.data?.pages.flat() ?? []
  const restore = useMutation({
    mutationFn: onChoose,
    meta: { tellsFailure: true },
    onSuccess: onClose,
  })
  const [looked, setLooked] = useState<DesignVersion>()
  const nameOf = ({ version_number: number }: DesignVersion) =>
    number === 0 ? t('versions.first', 'How it began') : t('versions.numbered', 'Version {{number}}', { number })
  return (
    <Sheet title={t('versions.title', 'Versions')} onClose={onClose}>
      <QueryView
        query={query}
        errorTitle={t('versions.failed', 'The versions could not be loaded')}
        skeleton={<Skeleton rows={5} />}
      >
        {() =>
          versions.length === 0 ? (
            <EmptyState
              icon={History}
              size="panel"
              title={t('versions.empty', 'No versions yet')}
              text={t('versions.use', 'What you save is kept here')}
            />
          ) : (
            <div className="px-2">
              <HistoryGroups
                className="divide-y px-2"
                entries={restingVersions(versions).map((version) => ({ version, timestamp: version.created_at }))}
              >
                {({ version }) => (
                  <VersionRow
                    key={version.version_number}
                    version={version}
                    name={nameOf(version)}
                    onLook={readPages && (() => setLooked(version))}
                    picture={pictureOf(version, versions)}
                    isCurrent={version === versions[0]}
                    isBusy={restore.isPending}
                    isRestoring={restore.isPending && restore.variables === version}
                    hasFailed={restore.isError && restore.variables === version}
                    onRestore={() => restore.mutate(version)}
                  />
                )}
              </HistoryGroups>
            </div>
          )
        }
      </QueryView>
      {query.hasNextPage && (
        <div className="p-4">
          <Button size="sm" loading={query.isFetchingNextPage} onClick={() => void query.fetchNextPage()}>
            {t('versions.earlier', 'Show earlier')}
          </Button>
        </div>
      )}
      {looked && readPages && (
        <LookDialog
          name={nameOf(looked)}
          queryKey={['version-look', projectId, looked.version_number]}
          read={() => readPages(looked)}
          onClose={() => setLooked(undefined)}
          onRestore={
            looked === versions[0]
              ? undefined
              : () => {
                  setLooked(undefined)
                  restore.mutate(looked)
                }
          }
        />
      )}
    </Sheet>
  )
}

type RowProps = {
  version: DesignVersion
  name: string
  picture: string | undefined
  isCurrent: boolean
  isBusy: boolean
  isRestoring: boolean
  hasFailed: boolean
  onLook?: () => void
  onRestore: () => void
}

function VersionRow({ version, name, picture, isCurrent, isBusy, isRestoring, hasFailed, ...acts }: RowProps) {
  const { t, i18n } = useTranslation('projects')
  const today = useToday()
  const at = new Date(version.created_at)
  const { change } = jsonObject(version.settings)
  const { onLook, onRestore } = acts
  const look = 'flex size-20 shrink-0 items-center justify-center overflow-hidden rounded-md border bg-muted p-1.5'
  const drawn = picture ? (
    <img src={resolveMediaSrc(picture)} alt="" className="max-h-full max-w-full rounded-xs shadow-sm" />
  ) : (
    <History size={20} className="text-muted-foreground" aria-hidden />
  )
  return (
    <li className="flex items-center gap-4 py-3">
      {onLook ? (
        <button
          type="button"
          onClick={onLook}
          aria-label={t('builder:historyPanel.look', 'Look at “{{name}}”', { name })}
          className={look}
        >
          {drawn}
        </button>
      ) : (
        <span className={look}>{drawn}</span>
      )}
      <div className="grid min-w-0 flex-1 gap-0.5 text-sm">
        <h3 className="font-medium">
          {onLook ? (
            <button type="button" tabIndex={-1} onClick={onLook} className="text-start hover:underline">
              {name}
            </button>
          ) : (
            name
          )}
        </h3>
        <time dateTime={version.created_at} className="tnum text-xs text-muted-foreground">
          {nearDay(dayOf(at), i18n.language, today) +
            comma() +
            at.toLocaleTimeString(i18n.language, { timeStyle: 'short' })}
        </time>
        <span className="text-xs text-muted-foreground">
          <Person id={version.created_by} />
        </span>
        {typeof change === 'string' && (
          <span className="text-xs text-muted-foreground">
            {t('versions.ofBrand', 'After “{{name}}” changed in the brand', { name: change })}
          </span>
        )}
        {hasFailed && (
          <span role="alert" className="text-xs text-red-text">
            {t('versions.notRestored', 'The version could not be restored')}
          </span>
        )}
      </div>
      {isCurrent ? (
        <span className="text-xs text-muted-foreground">{t('versions.current', 'Current')}</span>
      ) : (
        <Button
          size="sm"
          loading={isRestoring}
          disabled={isBusy}
          onClick={onRestore}
          aria-label={t('versions.restore', 'Restore “{{name}}”', { name })}
        >
          {t('restore', 'Restore')}
        </Button>
      )}
    </li>
  )
}
