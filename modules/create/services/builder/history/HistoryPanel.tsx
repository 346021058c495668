import { useInfiniteQuery, useMutation, useQueryClient } from '@tanstack/react-query'
import { History, Pencil, RotateCcw } from 'lucide-react'
import { Suspense, useState } from 'react'
import { formatHistoryAge } from '~/modules/create/services/versions/formatHistoryAge'
import { HistoryChangeBadge } from '~/modules/create/services/versions/HistoryChangeBadge'
import { HistoryGroups } from '~/modules/create/services/versions/HistoryGroups'
import { RestoreSnapshotDialog } from '~/modules/create/services/versions/RestoreSnapshotDialog'
import { type DesignVersion, partsOf, pictureOf } from '~/shared/editor/versions/versions'
import { noteVersion, versionsQuery } from '~/shared/editor/versions/versionsData'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Input } from '~/shared/ui/Input'
import { QueryView } from '~/shared/ui/QueryView'
import { useBuiltHistory } from './builtHistory'
import { historyEntries, type HistoryEntry } from './historyEntry'

const LookAtPages = lazyPart(() => import('./LookAtPages').then((file) => file.LookAtPages))

type NameProps = { displayName: string; onChoose?: () => void; onRename: (name: string) => void }

/** The name of a state, which changes in its place. */
function HistoryEntryName({ displayName, onChoose, onRename }: NameProps) {
  const { t } = useTranslation('builder')
  const [typed, setTyped] = useState<string>()
  if (typed === undefined)
    return (
      <span className="flex min-w-0 items-center gap-1">
        <button type="button" onClick={onChoose} className="min-w-0 truncate text-start font-medium hover:underline">
          {displayName}
        </button>
        <span className="opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 pointer-coarse:opacity-100">
          <IconButton
            size="xs"
            icon={Pencil}
            label={t('historyPanel.renameEntry', 'Rename entry')}
            onClick={() => setTyped(displayName)}
          />
        </span>
      </span>
    )
  const finish = () => {
    const name = typed.trim()
    setTyped(undefined)
    if (name && name !== displayName) onRename(name)
  }
  return (
    <Input
      size="sm"
      autoFocus
      maxLength={80}
      aria-label={t('historyPanel.name', 'Name of this state')}
      value={typed}
      onChange={setTyped}
      onFocus={(event) => event.currentTarget.select()}
      onBlur={finish}
      onKeyDown={(event) => {
        if (event.key === 'Enter') finish()
        if (event.key === 'Escape') setTyped(undefined)
      }}
    />
  )
}

/** How many parts a version has more than the present one. */
function partsBeside(version: DesignVersion, present?: DesignVersion): number | undefined {
  const [parts, now] = [partsOf(version), present && partsOf(present)]
  return parts === undefined || now === undefined ? undefined : parts - now
}

/** Earlier states of the pages: to look at, to name, and to return to. */
export function HistoryPanel() {
  const { t } = useTranslation('builder')
  const queryClient = useQueryClient()
  const { projectId, isStored, restore } = useBuiltHistory()
  const query = useInfiniteQuery({ ...versionsQuery(projectId), enabled: isStored })
  const versions = query.data?.pages.flat() ?? []
  const [opened, setOpened] = useState<{ entry: HistoryEntry; isChosen: boolean }>()
  const nameOf = ({ name, step, version: { version_number: number } }: HistoryEntry) =>
    name ||
    (step && t(step.key, step.english)) ||
    (number <= 1 ? t('projects:versions.first', 'How it began') : t('history.change', 'Change'))
  const rename = useMutation({
    mutationFn: ({ version, name }: { version: DesignVersion; name: string }) =>
      noteVersion(projectId, version.version_number, { name }),
    meta: { failureTitle: t('historyPanel.notRenamed', 'The state could not be renamed') },
    onSuccess: () => queryClient.invalidateQueries({ queryKey: versionsQuery(projectId).queryKey }),
  })
  const goBack = useMutation({
    mutationFn: restore,
    meta: { failureTitle: t('projects:versions.notRestored', 'The version could not be restored') },
    onSuccess: () => queryClient.invalidateQueries({ queryKey: versionsQuery(projectId).queryKey }),
  })
  const empty = (
    <EmptyState
      icon={History}
      size="panel"
      title={t('historyPanel.empty', 'No earlier states yet')}
      text={t('historyPanel.emptyText', 'While you work, your pages are kept here whenever you pause.')}
    />
  )
  if (!isStored) return empty
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-2 pb-4">
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('projects:versions.failed', 'The versions could not be loaded')}
      >
        {() => {
          const entries = historyEntries(versions)
          if (entries.length === 0) return empty
          return (
            <HistoryGroups
              className="grid gap-0.5"
              entries={entries.map((entry) => ({ ...entry, timestamp: entry.version.created_at }))}
            >
              {(entry, index) => {
                const { version } = entry
                const picture = pictureOf(version, versions)
                const name = nameOf(entry)
                const look = () => setOpened({ entry, isChosen: false })
                return (
                  <li
                    key={version.version_number}
                    className="group flex items-center gap-2.5 rounded-md px-2 py-1.5 text-sm hover:bg-hover"
                  >
                    <button
                      type="button"
                      onClick={look}
                      aria-label={t('historyPanel.look', 'Look at “{{name}}”', { name })}
                      className="flex size-11 shrink-0 items-center justify-center overflow-hidden rounded-sm border bg-muted"
                    >
                      {picture ? (
                        <img src={resolveMediaSrc(picture)} alt="" className="size-full object-cover object-top" />
                      ) : (
                        <History size={16} className="text-muted-foreground" aria-hidden />
                      )}
                    </button>
                    <div className="grid min-w-0 flex-1">
                      <HistoryEntryName
                        displayName={name}
                        onChoose={look}
                        onRename={(next) => rename.mutate({ version, name: next })}
                      />
                      <span className="flex items-center gap-1.5 text-xs text-muted-foreground">
                        <time dateTime={version.created_at}>{formatHistoryAge(version.created_at, t)}</time>
                        <HistoryChangeBadge
                          change={entry.change}
                          stylesLabel={
                            entry.step?.key === 'builder:history.styleChanged'
                              ? t('historyPanel.styles', 'Styles')
                              : undefined
                          }
                        />
                      </span>
                    </div>
                    {index === 0 ? (
                      <span className="text-xs text-muted-foreground">{t('projects:versions.current', 'Current')}</span>
                    ) : (
                      <IconButton
                        size="sm"
                        icon={RotateCcw}
                        disabled={goBack.isPending}
                        label={t('projects:versions.restore', 'Restore “{{name}}”', { name })}
                        onClick={() => setOpened({ entry, isChosen: true })}
                      />
                    )}
                  </li>
                )
              }}
            </HistoryGroups>
          )
        }}
      </QueryView>
      {query.hasNextPage && (
        <div className="p-2">
          <Button size="sm" loading={query.isFetchingNextPage} onClick={() => void query.fetchNextPage()}>
            {t('projects:versions.earlier', 'Show earlier')}
          </Button>
        </div>
      )}
      <Suspense>
        {opened && !opened.isChosen && (
          <LookAtPages
            name={nameOf(opened.entry)}
            version={opened.entry.version}
            onClose={() => setOpened(undefined)}
            onRestore={
              opened.entry.version === versions[0] ? undefined : () => setOpened({ ...opened, isChosen: true })
            }
          />
        )}
      </Suspense>
      <RestoreSnapshotDialog
        open={opened?.isChosen ?? false}
        onOpenChange={() => setOpened(undefined)}
        description={opened ? nameOf(opened.entry) : ''}
        time={opened?.entry.version.created_at ?? ''}
        change={opened && partsBeside(opened.entry.version, versions[0])}
        onConfirm={() => {
          if (opened) goBack.mutate(opened.entry.version)
          setOpened(undefined)
        }}
      />
    </div>
  )
}
