import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { ChevronLeft, ChevronRight, Search } from 'lucide-react'
import { useEffect, useRef, useState, type ComponentType } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { portalPageSize, type PortalThing, type ShownBlock } from '~/packages/core/portals/portal'
import { nextPart } from '~/packages/core/boot/promptPart'
import { PortalCollectionPanel } from './PortalCollectionPanel'
import { moreThingsQuery, trackPortalEvent, usePortalVisit } from './publicPortal'
import { ThingGrid } from './ThingGrid'

const ThingViewer = nextPart(() => import('./ThingViewer').then((file) => file.ThingViewer))

export type ThingsProps = { things: PortalThing[]; onOpen: (thing: PortalThing) => void }

type Props = {
  blockId: string
  /** What the page brought along; more is asked for. */
  shown?: ShownBlock
  /** The collection whose things these are. */
  parent?: string
  draw?: ComponentType<ThingsProps>
}

const fewEnough = 12
const pause = 300

/** Things of a block, a page at a time, with a search where there are many. */
export function ThingGallery({ blockId, shown, parent, draw: Things = ThingGrid }: Props) {
  const { t } = useTranslation('portals')
  const visit = usePortalVisit()
  const [typed, setTyped] = useState('')
  const [wish, setWish] = useState({ search: '', offset: 0 })
  const [opened, setOpened] = useState<PortalThing>()
  const top = useRef<HTMLDivElement>(null)
  const isFirst = shown !== undefined && wish.search === '' && wish.offset === 0
  const more = useQuery({
    ...moreThingsQuery(visit ?? { link: '', isPreview: false }, { block_id: blockId, parent, ...wish }),
    enabled: visit !== undefined && !isFirst,
    placeholderData: keepPreviousData,
  })
  useEffect(() => {
    const search = typed.trim()
    if (search === wish.search) return undefined
    const timer = setTimeout(() => {
      setWish({ search, offset: 0 })
      if (visit && search) trackPortalEvent(visit, 'search')
    }, pause)
    return () => clearTimeout(timer)
  }, [typed, wish.search, visit])
  const { things, total } = (isFirst ? shown : more.data) ?? { things: [], total: 0 }
  const turn = (offset: number) => {
    setWish({ ...wish, offset })
    top.current?.scrollIntoView({ block: 'start' })
  }
  const isHolder = opened?.kind === 'collection' || opened?.kind === 'template_collection'
  return (
    <div ref={top} className="scroll-mt-6">
      {((shown?.total ?? 0) > fewEnough || wish.search || typed) && (
        <label className="mb-5 flex h-11 max-w-100 items-center gap-2 rounded-md border border-input px-3 has-focus-visible:border-primary">
          <Search size={16} aria-hidden className="text-muted-foreground" />
          <input
            type="search"
            aria-label={t('portal.search', 'Search by name')}
            placeholder={t('portal.search', 'Search by name')}
            value={typed}
            onChange={({ target }) => setTyped(target.value)}
            className="min-w-0 flex-1 bg-transparent text-lg outline-none"
          />
        </label>
      )}
      {more.isError && !isFirst ? (
        <p role="alert">{t('portal.moreFailed', 'The files could not be loaded. Try again in a moment.')}</p>
      ) : things.length === 0 && wish.search && !more.isFetching ? (
        <p>{t('portal.noneFound', 'Nothing is called “{{words}}”', { words: wish.search })}</p>
      ) : (
        things.length > 0 && <Things things={things} onOpen={setOpened} />
      )}
      {total > portalPageSize && <Pages offset={wish.offset} count={things.length} total={total} onTurn={turn} />}
      {opened && isHolder && (
        <PortalCollectionPanel key={opened.id} collection={opened} onClose={() => setOpened(undefined)}>
          <ThingGallery blockId={blockId} parent={opened.id} />
        </PortalCollectionPanel>
      )}
      {opened && !isHolder && <ThingViewer thing={opened} onClose={() => setOpened(undefined)} />}
    </div>
  )
}

type PagesProps = { offset: number; count: number; total: number; onTurn: (offset: number) => void }

function Pages({ offset, count, total, onTurn }: PagesProps) {
  const { t, i18n } = useTranslation('portals')
  const write = (number: number) => number.toLocaleString(i18n.language)
  const span = { first: write(offset + 1), last: write(offset + count), total: write(total) }
  const button = 'flex size-11 items-center justify-center rounded-md hover:bg-hover disabled:opacity-40'
  return (
    <nav aria-label={t('portal.pages', 'Pages')} className="mt-6 flex items-center justify-center gap-3 text-sm">
      <button
        type="button"
        aria-label={t('portal.before', 'Previous files')}
        disabled={offset === 0}
        onClick={() => onTurn(Math.max(0, offset - portalPageSize))}
        className={button}
      >
        <ChevronLeft size={20} aria-hidden className="rtl:-scale-x-100" />
      </button>
      <bdi className="tnum">{t('portal.span', '{{first}}–{{last}} of {{total}}', span)}</bdi>
      <button
        type="button"
        aria-label={t('portal.after', 'Next files')}
        disabled={offset + portalPageSize >= total}
        onClick={() => onTurn(offset + portalPageSize)}
        className={button}
      >
        <ChevronRight size={20} aria-hidden className="rtl:-scale-x-100" />
      </button>
    </nav>
  )
}
