/*
 * Puts an open page on the screen from two sources: what was read at opening, and its row in the
 * page list, which wins for name, status, folder and icon as it follows later changes. Text, title
 * and history live in the session's page object, which the editor, title field and side panel
 * share. A page that is missing from a list newer than the opening counts as closed. It then gives
 * way to PageGone, or stays under ClosedPage while something is unsaved.
 */
import { useQuery } from '@tanstack/react-query'
import { Download, Folder, Lock, PanelRight, Redo2, Send, Undo2, UserPlus } from 'lucide-react'
import { Suspense, useEffect, useMemo, useRef, useState } from 'react'
import { inLine } from '~/packages/core/languages/inLine'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useLocation, useNavigate } from 'react-router'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useObservable, usePart } from '~/shared/editor/observable'
import { usePageActions } from '~/shared/nav/pageActions'
import { rememberRecord } from '~/packages/core/workspace/recentRecords'
import { showFailure } from '~/shared/notices/showFailure'
import { AvatarStack } from '~/shared/ui/AvatarStack'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { PageHead } from '~/shared/ui/PageHead'
import { Sheet } from '~/shared/ui/Sheet'
import { Tag } from '~/shared/ui/Tag'
import { useFocusOnArrival } from '~/shared/ui/useFocusOnArrival'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { storePicture } from '~/modules/knowledge/wiki/editing/pictures'
import { createPageEditor } from '~/modules/knowledge/wiki/editing/pageEditor'
import { PageBody } from '~/modules/knowledge/wiki/editing/PageBody'
import { PageAccess } from '~/modules/knowledge/wiki/PageAccess'
import { PageIcon } from '~/modules/knowledge/wiki/PageIcon'
import { insertBlocks, writeFirstLine } from '~/modules/knowledge/wiki/page/blockCommands'
import { ShownPassage } from '~/modules/knowledge/services/ShownPassage'
import type { PageSession } from '~/modules/knowledge/wiki/page/pageSession'
import { deletedPages, folderAddress, ownIcon, wikiAddress } from '~/modules/knowledge/wiki/pages'
import { backlinksQuery, pagesQuery, type ReadPage } from '~/modules/knowledge/wiki/pagesData'
import { useKnowledgePages } from '~/modules/knowledge/wiki/useKnowledgePages'
import { usePageFolders } from '~/modules/knowledge/wiki/usePageFolders'
import { usePageMenu } from '~/modules/knowledge/wiki/usePageMenu'
import { useLinkedHeading } from './OutlinePanel'
import { ClosedPage } from './ClosedPage'
import { PageGone } from './PageGone'
import { PagePanel } from './PagePanel'
import { PageStats } from './PageStats'
import { SaveStatus } from './SaveStatus'
import { usePageRoom } from './usePageRoom'
import { useShortcutPanelToggle } from './useShortcutPanelToggle'
import { TitleField, titleFieldId } from './TitleField'

/**
 * Imported only when first drawn: Origin needs a page with a source, and ShortcutPanel needs
 * somebody to open it. Both therefore stand inside a Suspense below.
 */
const Origin = lazyPart(() => import('~/modules/knowledge/sources/runs/Origin').then((file) => file.Origin))
const ShortcutPanel = lazyPart(() => import('./ShortcutPanel').then((file) => file.ShortcutPanel))

/**
 * These are the names of functions in the export module, as exportAs picks the function by this
 * very string.
 */
type Export = 'exportPagePdf' | 'exportPageMarkdown' | 'exportPageText'

/**
 * The editor calls this when the cursor leaves it at the top. For a reader there is no title field
 * to find, and nothing happens.
 */
const goToTitle = () => document.querySelector<HTMLElement>(`#${titleFieldId}`)?.focus()

/** An open page with its tools: for writing where one may, else for reading. */
export function OpenedPage({ read, session }: { read: ReadPage; session: PageSession }) {
  const { t } = useTranslation('kb')
  const navigate = useNavigate()
  const { state, pathname } = useLocation()
  // Held in state because the effect below clears the location's state. Read straight from the
  // location, it would turn false right after the first render, while the title field still needs
  // it.
  const [isNew] = useState(state?.isNew === true)
  useEffect(() => {
    // Its name is asked for once: after a reload, whoever types on must not write over it.
    if (isNew) void navigate(pathname, { replace: true, state: null })
    // oxlint-disable-next-line react-hooks/exhaustive-deps
  }, [])
  const { page, saveDocument } = session
  // The right to write comes from the read answer, since rows of the page list do not carry it. It
  // decides between title field and heading, and whether undo, saving and publishing are offered.
  const isEditable = read.can_edit
  const { updatePage } = useKnowledgePages()
  const { folders } = usePageFolders()
  const all = useQuery(pagesQuery(read.workspace_id))
  // Undefined while the list is loading, and for a page in the trash, since the list leaves
  // deleted pages out.
  const now = all.data?.find(({ id }) => id === read.id)
  const meta = now ?? read
  // A list from before the page was opened may not know it yet.
  const [openedAt] = useState(Date.now)
  // Before the first answer dataUpdatedAt is 0, so a list that has not loaded counts as old too. A
  // list of 10:00 says nothing about a page opened at 10:05, but one of 10:06 does.
  const isListOld = all.dataUpdatedAt <= openedAt
  // All three must hold: not in the list, the list is recent enough to tell, and the page was not
  // already deleted when it was read. A page opened from the trash gets the notice with the link
  // to the trash instead.
  const isClosed = !now && !isListOld && read.deleted_at === null
  const { refetch } = all
  // Asks for a newer list only when the page is missing from an old one. Once the new list is
  // there isListOld is false, so a page that is still missing does not cause a round of requests.
  useEffect(() => {
    if (!now && isListOld) void refetch()
  }, [now, isListOld, refetch])
  // The mentions that came with the page fill an empty cache, so the panel has them at once.
  // Sharing the key of backlinksQuery lets a later refresh of that query reach this screen.
  const { data: backlinks } = useQuery({ ...backlinksQuery(read.id), initialData: read.backlinks })
  const title = useObservable(page.title)
  // Only what is shown of them: they change with every letter.
  const canUndo = usePart(page.history, ({ done }) => done.length > 0)
  const canRedo = usePart(page.history, ({ undone }) => undone.length > 0)
  // Turns true with the first unsaved change and false once all is stored. For a closed page this
  // chooses between keeping the text on the screen and showing PageGone.
  const isDirty = usePart(page.persistence.state, (state) => state.isDirty)
  const isWide = useMatchMedia('(min-width: 80rem)')
  // The key holds no page id, so showing or hiding the panel on one page holds for the others too.
  // The sheet on narrow screens has a state of its own that is not kept.
  const [isPanelShown, showPanel] = usePersistedState('zorvex:wiki-panel', true)
  const [isSheetOpen, openSheet] = useState(false)
  const [isSharing, setSharing] = useState(false)
  const [isChoosingIcon, setChoosingIcon] = useState(false)
  const keys = useShortcutPanelToggle()
  const scroller = useRef<HTMLDivElement>(null)
  useLinkedHeading(page)
  const arrival = useFocusOnArrival()
  usePageTitle(title || t('wiki.untitled', 'Untitled'))

  const { visitors, people, writeIn } = usePageRoom(session)
  // What start returns goes to React as the cleanup, which runs when the screen goes away or gets
  // another session. The braces are left out for that reason.
  useEffect(() => session.start(), [session])
  useEffect(() => {
    rememberRecord(read.workspace_id, { kind: 'page', id: read.id, name: read.title ?? '' })
  }, [read])
  // A colleague has given it another name.
  useEffect(() => {
    // Without a row there is no newer name to take. An unnamed page arrives here as an empty
    // title, because pagesQuery has already replaced the stored word. The time of the row goes
    // along with the name.
    if (now) page.takeTitle(now.title ?? '', now.updated_at)
  }, [page, now])

  // Kept between renders, since this component draws again with every letter of the title, and a
  // new editor each time would replace the one being written in.
  const editor = useMemo(
    () =>
      createPageEditor(page, read.id, (id, files) => {
        // All pictures are stored before any block is inserted, and they keep the order of the
        // files. If the second of three fails, Promise.all rejects, no block is added and the
        // notice appears.
        const store = async () => {
          const paths = await Promise.all(files.map((file) => storePicture(read.workspace_id, read.id, file)))
          const pictures = paths.map((path) => ({ block_type: 'picture', content: { path } }))
          insertBlocks(page, id, pictures, 'New block')
        }
        store().catch((error: unknown) =>
          showFailure(error, t('wiki.pictureNotStored', 'The image could not be stored')),
        )
      }),
    [page, read, t],
  )
  const menuOf = usePageMenu({
    onShare: () => setSharing(true),
    onIcon: () => setChoosingIcon(true),
    onDeleted: () => void navigate(wikiAddress),
  })
  // The export code is loaded on the first export. It gets the open page object, not the read
  // answer, and so works on the text as it is now.
  const exportAs = (way: Export) =>
    void import('~/modules/knowledge/wiki/export/exportPage').then((file) => file[way](page))
  const exports = [
    { label: 'PDF', onSelect: () => exportAs('exportPagePdf') },
    { label: 'Markdown', onSelect: () => exportAs('exportPageMarkdown') },
    { label: t('wiki.plainText', 'Plain text'), onSelect: () => exportAs('exportPageText') },
  ]
  // The same three ways appear in the page's menu under Export, where the kind alone is enough.
  // Here they stand by themselves, so PDF becomes Export as PDF.
  usePageActions(
    exports.map(({ label, onSelect }) => ({
      label: t('wiki.exportAs', 'Export as {{kind}}', { kind: label }),
      icon: Download,
      onSelect,
    })),
  )
  // Undefined for a page outside any folder, and for a folder that is not among those loaded. The
  // link in the head then reads Wiki and leads to its start.
  const folder = folders.find(({ id }) => id === meta.folder_id)
  const isDraft = meta.status === 'draft'
  // On a wide screen the button shows or hides the column beside the text. On a narrow one it only
  // opens the sheet, which closes itself through onClose or onGo.
  const togglePanel = () => (isWide ? showPanel((isShown) => !isShown) : openSheet(true))

  // One element serves both the column and the sheet. Going to a heading closes the sheet so that
  // the text can be seen; in the column the same call changes nothing.
  const panel = <PagePanel {...{ page, backlinks, isEditable, scroller }} onGo={() => openSheet(false)} />

  // What is written and not stored yet stays to be read and copied.
  if (isClosed && !isDirty) {
    // This return has to stay below all the hooks: isClosed can change while the page is open, and
    // React needs the same hooks in every render.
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
      <PageHead
        field={
          <div className="flex min-w-0 items-center gap-2">
            <Link
              to={folderAddress(folder?.id ?? null)}
              className="touch-target relative flex min-w-0 items-center gap-2 rounded-sm text-sm text-muted-foreground hover:text-foreground"
            >
              <Folder size={16} className="shrink-0" aria-hidden />
              <span className="truncate">{folder?.name ?? t('wiki.title', 'Wiki')}</span>
            </Link>
            {meta.is_restricted && (
              <Lock
                size={14}
                className="shrink-0 text-subtle-foreground"
                aria-label={t('limited', 'For certain people')}
              />
            )}
            {isDraft && <Tag>{t('wiki.draft', 'Draft')}</Tag>}
            {meta.status === 'archived' && <Tag>{t('wiki.archived', 'Archived')}</Tag>}
            {isEditable && <SaveStatus persistence={page.persistence} onSave={() => void saveDocument('manual')} />}
          </div>
        }
        actions={
          <>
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
            <MoreMenu
              label={t('wiki.pageMenu', 'This page')}
              entries={[
                { label: t('wiki.export', 'Export'), icon: Download, entries: exports },
                'line',
                ...menuOf(meta),
              ]}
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
                loading={false}
                onClick={() =>
                  updatePage(read.id, { status: 'published' }).catch((error: unknown) =>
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
          </>
        }
      />
      {isClosed && <ClosedPage session={session} />}
      {read.deleted_at !== null && (
        <p className="border-b bg-amber-soft px-4 py-2 text-sm text-amber-text md:px-6">
          {t('wiki.inTrash', 'This page was deleted.')}{' '}
          <Link to={deletedPages} className="font-medium underline">
            {t('nav:trash', 'Trash')}
          </Link>
        </p>
      )}
      <div className="flex min-h-0 flex-1">
        <div className="flex min-w-0 flex-1 flex-col">
          <div ref={scroller} data-scroller className="flex min-h-0 flex-1 flex-col overflow-y-auto">
            <article className="group/sheet mx-auto flex w-full max-w-198 flex-1 has-data-wide:max-w-none flex-col px-8 pt-4 pb-24 md:px-14">
              <PageSign icon={ownIcon(meta)} onChange={isEditable ? () => setChoosingIcon(true) : undefined} />
              {isEditable ? (
                <TitleField page={page} isNew={isNew} onLeave={() => writeFirstLine(page)} />
              ) : (
                <h1 className="heading text-3xl wrap-anywhere">{inLine(title) || t('wiki.untitled', 'Untitled')}</h1>
              )}
              {read.source && (
                <Suspense fallback={<div className="h-7" />}>
                  <Origin source={read.source} url={read.source_url} />
                </Suspense>
              )}
              <div className="flex flex-1 flex-col pt-3">
                <ShownPassage />
                <PageBody
                  editor={editor}
                  pageId={read.id}
                  isEditable={isEditable}
                  visitors={visitors}
                  onWrite={writeIn}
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
      {isChoosingIcon && <PageIcon page={meta} onClose={() => setChoosingIcon(false)} />}
      {isSharing && <PageAccess page={meta} onClose={() => setSharing(false)} />}
      {keys.open && (
        <Suspense fallback={null}>
          <ShortcutPanel onClose={() => keys.setOpen(false)} />
        </Suspense>
      )}
    </main>
  )
}

/** Above the title, and a way to another one for those who write. */
function PageSign({ icon, onChange }: { icon: string | undefined; onChange: (() => void) | undefined }) {
  const { t } = useTranslation('kb')
  // ownIcon has already turned the usual icon into undefined, so such a page shows no sign, not
  // even to those who write. They reach the choice of an icon through the page menu.
  if (!icon) return null
  const look = 'mb-1 -ms-1.5 flex size-11 items-center justify-center self-start rounded-md text-3xl'
  // For readers the sign is mere decoration and hidden from screen readers. For writers it is a
  // button, which needs the label.
  if (!onChange) {
    return (
      <span aria-hidden className={look}>
        {icon}
      </span>
    )
  }
  return (
    <button
      type="button"
      aria-label={t('wiki.changeIcon', 'Change icon')}
      onClick={onChange}
      className={`${look} hover:bg-hover`}
    >
      {icon}
    </button>
  )
}
