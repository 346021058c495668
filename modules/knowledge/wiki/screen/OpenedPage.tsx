import { useMutation, useQuery } from '@tanstack/react-query'
import { Download, Ellipsis, Folder, Lock, PanelRight, Redo2, Send, Undo2, UserPlus } from 'lucide-react'
import { type ReactNode, Suspense, useContext, useEffect, useMemo, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link, useLocation, useNavigate } from 'react-router'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useProfile } from '~/packages/core/people/useProfile'
import { useObservable, usePart } from '~/shared/editor/observable'
import { usePageActions } from '~/shared/nav/pageActions'
import { rememberRecord } from '~/shared/nav/recentRecords'
import { showFailure } from '~/shared/notices/showFailure'
import { AvatarStack } from '~/shared/ui/AvatarStack'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { PageStart } from '~/shared/ui/pageStart'
import { Sheet } from '~/shared/ui/Sheet'
import { Tabs } from '~/shared/ui/Tabs'
import { Tag } from '~/shared/ui/Tag'
import { useFocusOnArrival } from '~/shared/ui/useFocusOnArrival'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { storePicture } from '~/modules/knowledge/wiki/editing/pictures'
import { createPageEditor } from '~/modules/knowledge/wiki/editing/pageEditor'
import { PageBody } from '~/modules/knowledge/wiki/editing/PageBody'
import { PageAccess } from '~/modules/knowledge/wiki/PageAccess'
import { insertBlocks } from '~/modules/knowledge/wiki/page/blockCommands'
import { hasText } from '~/modules/knowledge/wiki/page/blocks'
import { idsBelow } from '~/modules/knowledge/wiki/page/blockTree'
import { copyToPage } from '~/modules/knowledge/wiki/page/copyToPage'
import { createPageRoom } from '~/modules/knowledge/wiki/page/pageRoom'
import type { PageSession } from '~/modules/knowledge/wiki/page/pageSession'
import { folderAddress, pageAddress, wikiAddress } from '~/modules/knowledge/wiki/pages'
import { backlinksQuery, pagesQuery, type ReadPage } from '~/modules/knowledge/wiki/pagesData'
import { useKnowledgePages } from '~/modules/knowledge/wiki/useKnowledgePages'
import { usePageFolders } from '~/modules/knowledge/wiki/usePageFolders'
import { usePageMenu } from '~/modules/knowledge/wiki/usePageMenu'
import { BacklinksPanel } from './BacklinksPanel'
import { HistoryPanel } from './HistoryPanel'
import { OutlinePanel, useLinkedHeading } from './OutlinePanel'
import { PageGone } from './PageGone'
import { PageStats } from './PageStats'
import { SaveStatus } from './SaveStatus'
import { useShortcutPanelToggle } from './useShortcutPanelToggle'
import { TitleField, titleFieldId } from './TitleField'

const ShortcutPanel = lazyPart(() => import('./ShortcutPanel').then((file) => file.ShortcutPanel))

type Export = 'exportPagePdf' | 'exportPageMarkdown' | 'exportPageText'
type PanelTab = 'outline' | 'links' | 'history'

/** The first line, which an empty page gets as soon as somebody writes. */
function writeText({ page }: PageSession): void {
  const [first] = idsBelow(page.tree, null)
  const block = first === undefined ? undefined : page.block(first)
  if (first && block && hasText(block)) page.caretWish.set({ id: first, from: 0 })
  else {
    const id = crypto.randomUUID()
    const made = { id, parent_block_id: null, block_type: 'paragraph', content: { text: '' } }
    page.perform({ type: 'create_block', blockId: id, afterId: null, block: made }, 'New block', { id, from: 0 })
  }
}

const goToTitle = () => document.querySelector<HTMLElement>(`#${titleFieldId}`)?.focus()

/** An open page with its tools: for writing where one may, else for reading. */
export function OpenedPage({ read, session }: { read: ReadPage; session: PageSession }) {
  const { t } = useTranslation('kb')
  const navigate = useNavigate()
  const { state } = useLocation()
  const [isNew] = useState(state?.isNew === true)
  const userId = useUserId()
  const { profile } = useProfile(userId)
  const { page, saveDocument } = session
  const isEditable = read.can_edit
  const { createPage, updatePage } = useKnowledgePages()
  const { folders } = usePageFolders()
  const all = useQuery(pagesQuery(read.workspace_id))
  const now = all.data?.find(({ id }) => id === read.id)
  const meta = now ?? read
  const { data: backlinks } = useQuery({ ...backlinksQuery(read.id), initialData: read.backlinks })
  const title = useObservable(page.title)
  // Only what is shown of them: they change with every letter.
  const canUndo = usePart(page.history, ({ done }) => done.length > 0)
  const canRedo = usePart(page.history, ({ undone }) => undone.length > 0)
  const isDirty = usePart(page.persistence.state, (state) => state.isDirty)
  const isWide = useMatchMedia('(min-width: 80rem)')
  const [isPanelShown, showPanel] = usePersistedState('zorvex:wiki-panel', true)
  const [isSheetOpen, openSheet] = useState(false)
  const [tab, setTab] = useState<PanelTab>('outline')
  const [isSharing, setSharing] = useState(false)
  const keys = useShortcutPanelToggle()
  const scroller = useRef<HTMLDivElement>(null)
  useLinkedHeading(page)
  const arrival = useFocusOnArrival()
  const start = useContext(PageStart)
  usePageTitle(title || t('wiki.untitled', 'Untitled'))

  const [room] = useState(() => createPageRoom(session))
  const visitors = useObservable(room.visitors)
  const [writing, setWriting] = useState<string | null>(null)
  useEffect(() => session.start(), [session])
  useEffect(() => room.join(), [room])
  const name = profile?.display_name ?? profile?.email ?? ''
  const url = profile?.avatar_url ?? null
  useEffect(() => {
    if (name) room.show({ id: userId, name, url, blockId: writing })
  }, [room, userId, name, url, writing])
  useEffect(() => {
    rememberRecord(read.workspace_id, { kind: 'page', id: read.id, name: read.title ?? '' })
  }, [read])
  // A colleague has given it another name.
  useEffect(() => {
    if (now) page.takeTitle(now.title ?? '')
  }, [page, now])

  const editor = useMemo(
    () =>
      createPageEditor(page, (id, files) => {
        const store = async () => {
          const paths = await Promise.all(files.map((file) => storePicture(read.workspace_id, read.id, file)))
          const pictures = paths.map((path) => ({ block_type: 'picture', content: { path } }))
          insertBlocks(page, id, pictures, 'New block')
        }
        store().catch((error: unknown) =>
          showFailure(error, t('wiki.pictureNotStored', 'The picture could not be stored')),
        )
      }),
    [page, read, t],
  )
  const keep = useMutation({
    mutationFn: async () => {
      const copy = await createPage({ title: page.title.get() })
      await copyToPage(page, copy.id)
      return copy
    },
    onSuccess: ({ id }) => {
      session.discard()
      return navigate(pageAddress(id))
    },
    meta: { failureTitle: t('wiki.notCreated', 'The page could not be created') },
  })
  const menuOf = usePageMenu({ onShare: () => setSharing(true), onDeleted: () => void navigate(wikiAddress) })
  const exportAs = (way: Export) =>
    void import('~/modules/knowledge/wiki/export/exportPage').then((file) => file[way](page))
  const exports = [
    { label: 'PDF', onSelect: () => exportAs('exportPagePdf') },
    { label: 'Markdown', onSelect: () => exportAs('exportPageMarkdown') },
    { label: t('wiki.plainText', 'Plain text'), onSelect: () => exportAs('exportPageText') },
  ]
  usePageActions(
    exports.map(({ label, onSelect }) => ({
      label: t('wiki.exportAs', 'Export as {{kind}}', { kind: label }),
      icon: Download,
      onSelect,
    })),
  )
  const people = [
    ...new Map(visitors.filter(({ id }) => id !== userId).map((visitor) => [visitor.id, visitor])).values(),
  ]
  const folder = folders.find(({ id }) => id === meta.folder_id)
  const isDraft = meta.status === 'draft'
  const togglePanel = () => (isWide ? showPanel((isShown) => !isShown) : openSheet(true))

  const panel: ReactNode = (
    <>
      <Tabs<PanelTab>
        isPageWide
        label={t('wiki.aboutPage', 'About this page')}
        value={tab}
        onChange={setTab}
        tabs={[
          { value: 'outline', label: t('wiki.outline', 'Outline') },
          { value: 'links', label: t('wiki.linkedFrom', 'Linked from'), count: backlinks.length || undefined },
          ...(isEditable ? [{ value: 'history' as const, label: t('wiki.history', 'History') }] : []),
        ]}
      />
      <div className="min-h-0 flex-1 overflow-y-auto">
        {tab === 'outline' && <OutlinePanel page={page} scroller={scroller} onGo={() => openSheet(false)} />}
        {tab === 'links' &&
          (backlinks.length > 0 ? (
            <BacklinksPanel backlinks={backlinks} />
          ) : (
            <p className="p-4 text-sm text-muted-foreground">{t('wiki.noLinks', 'No other page mentions this one')}</p>
          ))}
        {tab === 'history' && <HistoryPanel page={page} />}
      </div>
    </>
  )

  // What is written and not stored yet stays to be read and copied.
  if (all.isSuccess && !all.isFetching && !now && !isDirty && read.deleted_at === null) {
    return (
      <main className="flex-1 bg-card pt-14">
        <PageGone />
      </main>
    )
  }
  return (
    <main
      {...arrival}
      className="flex min-h-0 min-w-0 flex-1 flex-col bg-card outline-none [--ground:hsl(var(--card))]"
    >
      <header className="flex h-14 shrink-0 items-center gap-2 px-4 md:px-6">
        {start}
        <Link
          to={folderAddress(folder?.id ?? null)}
          className="flex min-w-0 items-center gap-2 rounded-sm text-sm text-muted-foreground hover:text-foreground"
        >
          <Folder size={16} className="shrink-0" aria-hidden />
          <span className="truncate">{folder?.name ?? t('wiki.title', 'Wiki')}</span>
        </Link>
        {meta.is_restricted && (
          <Lock size={14} className="shrink-0 text-subtle-foreground" aria-label={t('limited', 'For certain people')} />
        )}
        {isDraft && <Tag>{t('wiki.draft', 'Draft')}</Tag>}
        {meta.status === 'archived' && <Tag>{t('wiki.archived', 'Archived')}</Tag>}
        {isEditable && <SaveStatus persistence={page.persistence} onSave={() => void saveDocument('manual')} />}
        <span className="flex-1" />
        {people.length > 0 && <AvatarStack people={people} />}
        {isEditable && (
          <span className="flex max-md:hidden">
            <IconButton
              icon={Undo2}
              label={t('common:undo', 'Undo')}
              shortcut="⌘Z"
              disabled={!canUndo}
              onClick={page.undo}
            />
            <IconButton
              icon={Redo2}
              label={t('common:redo', 'Redo')}
              shortcut="⌘⇧Z"
              disabled={!canRedo}
              onClick={page.redo}
            />
          </span>
        )}
        <DropdownMenu
          align="end"
          trigger={<IconButton icon={Ellipsis} label={t('wiki.pageMenu', 'This page')} />}
          entries={[{ label: t('wiki.export', 'Export'), icon: Download, entries: exports }, 'line', ...menuOf(meta)]}
        />
        <IconButton
          icon={PanelRight}
          label={t('wiki.aboutPage', 'About this page')}
          aria-pressed={isWide && isPanelShown}
          onClick={togglePanel}
        />
        {isEditable && isDraft && (
          <Button
            variant="primary"
            icon={Send}
            onClick={() =>
              void updatePage(read.id, { status: 'published' }).catch((error: unknown) =>
                showFailure(error, t('wiki.notPublished', 'The page could not be published')),
              )
            }
          >
            {t('wiki.publish', 'Publish')}
          </Button>
        )}
        {!isDraft && read.can_share && (
          <Button variant="primary" icon={UserPlus} onClick={() => setSharing(true)}>
            {t('share', 'Share')}
          </Button>
        )}
      </header>
      {all.isSuccess && !all.isFetching && !now && read.deleted_at === null && (
        <div
          role="alert"
          className="flex flex-wrap items-center gap-3 border-b bg-amber-soft px-4 py-2 text-sm text-amber-text md:px-6"
        >
          <span className="flex-1">
            {t(
              'wiki.closedMeanwhile',
              'This page was deleted or closed to you. What you have just written can’t be saved here.',
            )}
          </span>
          <Button size="sm" loading={keep.isPending} onClick={() => keep.mutate()}>
            {t('wiki.keepAsNew', 'Keep as a new page')}
          </Button>
        </div>
      )}
      <div className="flex min-h-0 flex-1">
        <div className="flex min-w-0 flex-1 flex-col">
          <div ref={scroller} data-scroller className="flex min-h-0 flex-1 flex-col overflow-y-auto">
            <article className="mx-auto flex w-full max-w-198 flex-1 flex-col px-8 pt-4 pb-24 md:px-14">
              {isEditable ? (
                <TitleField page={page} isNew={isNew} onLeave={() => writeText(session)} />
              ) : (
                <h1 className="heading text-3xl wrap-anywhere">{title || t('wiki.untitled', 'Untitled')}</h1>
              )}
              <div className="flex flex-1 flex-col pt-3">
                <PageBody
                  editor={editor}
                  pageId={read.id}
                  isEditable={isEditable}
                  visitors={room.visitors}
                  onWrite={setWriting}
                  onLeaveAbove={goToTitle}
                />
              </div>
            </article>
          </div>
          <PageStats page={page} onHelp={isEditable ? () => keys.setOpen(true) : undefined} />
        </div>
        {isWide && isPanelShown && (
          <aside aria-label={t('wiki.aboutPage', 'About this page')} className="flex w-72 shrink-0 flex-col border-s">
            {panel}
          </aside>
        )}
      </div>
      {isSheetOpen && (
        <Sheet title={t('wiki.aboutPage', 'About this page')} onClose={() => openSheet(false)}>
          {panel}
        </Sheet>
      )}
      {isSharing && <PageAccess page={meta} onClose={() => setSharing(false)} />}
      {keys.open && (
        <Suspense fallback={null}>
          <ShortcutPanel onClose={() => keys.setOpen(false)} />
        </Suspense>
      )}
    </main>
  )
}
