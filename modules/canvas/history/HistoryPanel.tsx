import { useInfiniteQuery, useMutation, useQuery } from '@tanstack/react-query'
import { useVirtualizer } from '@tanstack/react-virtual'
import { History } from 'lucide-react'
import { Suspense, useEffect, useRef, useState } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { versionThumbnailStored } from '~/shared/editor/thumbnails/storeThumbnail'
import { groupHistoryEntries, groupNames } from '~/modules/create/services/versions/groupHistoryEntries'
import { RestoreSnapshotDialog } from '~/modules/create/services/versions/RestoreSnapshotDialog'
import { versionsQuery } from '~/shared/editor/versions/versionsData'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { showToast } from '~/shared/ui/showToast'
import { useNow } from '~/shared/ui/useNow'
import { countElements, type DesignState, designStates } from './designStates'
import { useDesignVersions } from './designVersions'
import { StateRow } from './StateRow'
import { nameOfStep } from './stepNames'
import { actionsBetween } from './undoSteps'

const LookAtState = lazyPart(() => import('./LookAtState').then((file) => file.LookAtState))

const [headingHeight, rowHeight] = [32, 52]

/** Stored versions of the design; nothing for those who may not go back to one. */
function useStoredVersions() {
  const { designId } = useCanvasEditor()
  const mayReturn = useDesignVersions() !== undefined
  const query = useInfiniteQuery({ ...versionsQuery(designId), enabled: mayReturn })
  const { refetch } = query
  useEffect(() => {
    if (!mayReturn) return undefined
    const read = () => void refetch()
    // Its picture comes after the version.
    const events = ['zorvex:design-saved', versionThumbnailStored]
    for (const event of events) window.addEventListener(event, read)
    return () => events.forEach((event) => window.removeEventListener(event, read))
  }, [mayReturn, refetch])
  return query
}

type Opened = { state: DesignState; isChosen: boolean }

/** Goes back to a state, after the person has read what that changes. */
function RestoreState({ state, name, onClose }: { state: DesignState; name: string; onClose: () => void }) {
  const { t } = useTranslation('editor')
  const { design, designId } = useCanvasEditor()
  const versions = useDesignVersions()
  const version = state.step ? undefined : state.version
  // Older versions don't say how much was in them.
  const { data: counted } = useQuery({
    queryKey: ['design-version-parts', designId, version?.version_number],
    queryFn: async () => (version && versions ? countElements(await versions.read(version)) : null),
    enabled: state.parts === undefined,
    staleTime: 'static',
  })
  const parts = state.parts ?? counted ?? undefined
  const restore = useMutation({
    mutationFn: async () => {
      if (version) return versions?.restore(version)
      const [pages, rules] = [design.store.pages.get(), design.metadata.get()]
      if (state.step) design.returnToStep(state.step.count)
      const isAsBefore = design.metadata.get() === rules && actionsBetween(pages, design.store.pages.get()).length === 0
      showToast({
        title: t('historyPanel.restored', 'The design is as it was after “{{name}}”', { name }),
        // Where nothing came back, undo would take something else.
        action: isAsBefore ? undefined : { label: t('historyPanel.return', 'Back to my work'), onClick: design.undo },
      })
    },
    meta: { failureTitle: t('projects:versions.notRestored', 'The version could not be restored') },
  })
  return (
    <RestoreSnapshotDialog
      open
      onOpenChange={onClose}
      description={name}
      time={new Date(state.timestamp).toISOString()}
      change={parts === undefined ? undefined : parts - countElements(design.store.pages.get())}
      onConfirm={() => {
        restore.mutate()
        onClose()
      }}
    />
  )
}

/** All that was done with the design and how it was saved before: to look at, and to return to. */
export function HistoryPanel() {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const steps = useObservable(design.history) && design.steps()
  const query = useStoredVersions()
  const now = useNow()
  const [opened, setOpened] = useState<Opened>()
  const scroller = useRef<HTMLDivElement>(null)
  const states = designStates(steps, query.data?.pages.flat() ?? [], useUserId())
  const rows = groupHistoryEntries(states, now).flatMap(({ label, entries }) => [
    label,
    ...entries.map(({ entry }) => entry),
  ])
  // oxlint-disable-next-line react/incompatible-library -- nothing of the list is kept between drawings
  const list = useVirtualizer({
    count: rows.length,
    estimateSize: (index) => (typeof rows[index] === 'string' ? headingHeight : rowHeight),
    getScrollElement: () => scroller.current,
  })
  const nameOf = (state: DesignState): string => {
    if (state.step) return nameOfStep(state.step.made)
    const { version_number: number } = state.version
    return number === 0
      ? t('projects:versions.first', 'How it began')
      : t('projects:versions.numbered', 'Version {{number}}', { number })
  }
  if (rows.length === 0) {
    return query.isLoading ? null : (
      <EmptyState
        icon={History}
        size="panel"
        title={t('historyPanel.empty', 'Nothing has changed yet')}
        text={t('historyPanel.emptyText', 'Each step of your work is listed here, and you can return to it.')}
      />
    )
  }
  return (
    <div ref={scroller} className="min-h-0 flex-1 overflow-y-auto px-2 pb-4">
      <ol aria-label={t('historyPanel.title', 'History')} className="relative" style={{ height: list.getTotalSize() }}>
        {list.getVirtualItems().map(({ index, start }) => {
          const row = rows[index]
          if (row === undefined) return null
          return (
            <li key={index} className="absolute inset-x-0 top-0" style={{ transform: `translateY(${start}px)` }}>
              {typeof row === 'string' ? (
                <h3 className="px-2 pt-3 pb-1 text-xs font-medium text-muted-foreground">
                  {t(groupNames[row].key, groupNames[row].english)}
                </h3>
              ) : (
                <StateRow
                  state={row}
                  name={nameOf(row)}
                  onLook={() => setOpened({ state: row, isChosen: false })}
                  onRestore={() => setOpened({ state: row, isChosen: true })}
                />
              )}
            </li>
          )
        })}
      </ol>
      {query.isError && (
        <p role="alert" className="px-2 py-3 text-xs text-red-text">
          {t('projects:versions.failed', 'The versions could not be loaded')}
        </p>
      )}
      {query.hasNextPage && (
        <div className="p-2">
          <Button size="sm" loading={query.isFetchingNextPage} onClick={() => void query.fetchNextPage()}>
            {t('projects:versions.earlier', 'Show earlier')}
          </Button>
        </div>
      )}
      {opened && !opened.isChosen && (
        <Suspense>
          <LookAtState
            state={opened.state}
            name={nameOf(opened.state)}
            onClose={() => setOpened(undefined)}
            onRestore={opened.state.isCurrent ? undefined : () => setOpened({ ...opened, isChosen: true })}
          />
        </Suspense>
      )}
      {opened?.isChosen && (
        <RestoreState state={opened.state} name={nameOf(opened.state)} onClose={() => setOpened(undefined)} />
      )}
    </div>
  )
}
