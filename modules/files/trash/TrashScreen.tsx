import { Trash2 } from 'lucide-react'
import { useSearchParams } from 'react-router'
import { useThumbnails } from '~/packages/core/files/useThumbnails'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { daysLeftInBin } from '~/shared/records/binDays'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { StatusPills } from '~/shared/ui/StatusPills'
import { useNow } from '~/shared/ui/useNow'
import { TrashActions } from './TrashActions'
import type { TrashItem } from './trashData'
import { trashKinds } from './trashKinds'
import { TrashMark } from './TrashMark'
import { useUnifiedTrash } from './useUnifiedTrash'

/** What was deleted anywhere in the workspace, until somebody brings it back or deletes it for good. */
export function TrashScreen() {
  const { t } = useTranslation('files')
  const [params, setParams] = useSearchParams()
  const asked = params.get('kind') ?? ''
  const kind = asked in trashKinds ? asked : undefined
  const { query, ...acts } = useUnifiedTrash(kind)
  const { canAccess } = useModuleAccess()
  const now = useNow()
  const items = query.data ?? []
  const pictureKeyOf = ({ metadata: { thumbKey } }: TrashItem) => (typeof thumbKey === 'string' ? thumbKey : undefined)
  const pictures = useThumbnails(items.flatMap((item) => pictureKeyOf(item) ?? []))
  const kindOf = ({ entity_type }: TrashItem) => {
    const label = trashKinds[entity_type]?.label
    return label ? t(label.key, label.english) : entity_type
  }
  const markOf = (item: TrashItem) => <TrashMark item={item} picture={pictures[pictureKeyOf(item) ?? '']} />
  const leftOf = (item: TrashItem) => {
    const count = daysLeftInBin(item.deleted_at, now)
    if (count === 0) return t('trash.needed', 'Soon, unless something still uses it')
    return t('trash.left', { defaultValue_one: '{{count}} day left', defaultValue_other: '{{count}} days left', count })
  }
  const choose = (next: string) => setParams(next ? { kind: next } : {}, { replace: true })
  return (
    <Page title={t('nav:trash', 'Trash')} ground="sheet" scrolls={false}>
      <div className="shrink-0 pb-3">
        <StatusPills
          label={t('kindName', 'Kind')}
          variant="quiet"
          value={kind ?? ''}
          onChange={choose}
          counts={{}}
          pills={[
            { value: '', label: t('trash.all', 'All'), icon: Trash2 },
            ...Object.entries(trashKinds)
              .filter(([value, { module }]) => value === kind || canAccess(module))
              .map(([value, { plural, icon }]) => ({ value, label: t(plural.key, plural.english), icon })),
          ]}
        />
      </div>
      <QueryView
        query={query}
        skeleton={<Skeleton rows={10} />}
        errorTitle={t('trashFailed', 'The trash could not be loaded')}
        empty={
          <EmptyState
            icon={Trash2}
            title={
              kind ? t('trash.noneOfKind', 'Nothing of this kind was deleted') : t('trashEmpty', 'The trash is empty')
            }
            text={t('trash.use', 'What you delete waits here for 30 days, in case you want it back')}
            actions={kind && <Button onClick={() => choose('')}>{t('trash.showAll', 'Show everything')}</Button>}
          />
        }
      >
        {(all) => (
          <>
            <DataTable
              label={t('nav:trash', 'Trash')}
              rows={all}
              nameOf={({ name }) => name}
              columns={[
                {
                  id: 'name',
                  label: t('name', 'Name'),
                  width: 240,
                  grow: 3,
                  cell: (item) => (
                    <span className="flex min-w-0 items-center gap-2.5">
                      {markOf(item)}
                      <span className="truncate font-medium">{item.name}</span>
                    </span>
                  ),
                },
                {
                  id: 'kind',
                  label: t('kindName', 'Kind'),
                  width: 110,
                  grow: 0,
                  cell: (item) => <span className="text-muted-foreground">{kindOf(item)}</span>,
                },
                {
                  id: 'deleted',
                  label: t('trash.deleted', 'Deleted'),
                  width: 110,
                  grow: 0,
                  cell: ({ deleted_at }) => (
                    <span className="text-muted-foreground">
                      <Day value={deleted_at} />
                    </span>
                  ),
                },
                {
                  id: 'left',
                  label: t('trash.goes', 'Goes for good'),
                  width: 160,
                  grow: 0,
                  cell: (item) => <span className="tnum text-muted-foreground">{leftOf(item)}</span>,
                },
                {
                  id: 'actions',
                  label: '',
                  width: 180,
                  grow: 0,
                  stays: true,
                  isEnd: true,
                  cell: (item) => <TrashActions item={item} {...acts} />,
                },
              ]}
              listRow={(item) => ({
                mark: markOf(item),
                title: item.name,
                detail: `${kindOf(item)} · ${leftOf(item)}`,
                end: <TrashActions item={item} isSmall {...acts} />,
              })}
            />
            {query.hasNextPage && (
              <div className="shrink-0 border-t px-4 py-2 md:px-6">
                <Button size="sm" loading={query.isFetchingNextPage} onClick={() => void query.fetchNextPage()}>
                  {t('trash.more', 'Show older')}
                </Button>
              </div>
            )}
          </>
        )}
      </QueryView>
    </Page>
  )
}
