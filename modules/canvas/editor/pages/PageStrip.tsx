/*
 * Shows a counter for the open page that opens and closes a strip with all pages. The strip also
 * leads to the board and, for those who may add pages and are not guests, to the templates.
 * Whether the strip or the dialog is open is local state, while the board and the open page are
 * read from the design. The list and the dialog are fetched by dynamic import.
 */
import { LayoutGrid, LayoutTemplate, PanelsTopLeft, X } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { nextPart } from '~/packages/core/boot/promptPart'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { usePart } from '~/shared/editor/observable'
import { toggleBoard } from '~/modules/canvas/stage/board'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'

/**
 * Drawn only inside the open strip, within a Suspense whose placeholder keeps some height while
 * the code arrives.
 */
const PageList = lazyPart(() => import('./PageList').then((file) => file.PageList))

/**
 * Lies outside the Suspense of the list, so waiting for the dialog does not put the placeholder in
 * place of the pages.
 */
const WorkspaceTemplatesDialog = nextPart(() =>
  import('~/modules/canvas/templates/WorkspaceTemplatesDialog').then((file) => file.WorkspaceTemplatesDialog),
)

/** Says which page is open, and opens the strip of all of them. */
export function PageStrip() {
  const { t } = useTranslation('editor')
  const { design, view, designPermissions, isGuest } = useCanvasEditor()
  // The flag may be missing from the state; as a real boolean it gives `aria-pressed` a true or
  // false, not an absent attribute.
  const isBoard = usePart(design.state, (now) => !!now.isBoard)
  const pageId = usePart(design.state, (now) => now.pageId)
  // `findIndex` counts from 0, hence the 1: the third page has index 2 and reads as 3. An id not
  // among the pages gives -1 and so 0.
  const number = usePart(design.store.pages, (pages) => pages.findIndex(({ id }) => id === pageId) + 1)
  const total = usePart(design.store.pages, ({ length }) => length)
  const [isOpen, setOpen] = useState(false)
  // Kept apart from `isOpen`, and the dialog is drawn outside the strip, so closing one leaves the
  // other as it is.
  const [isChoosing, setChoosing] = useState(false)
  return (
    <>
      {isOpen && (
        <section
          aria-label={t('pages.strip', 'Pages')}
          className="absolute inset-x-3 bottom-16 z-sticky rounded-lg border bg-card shadow-md"
        >
          <div className="flex items-center gap-1 ps-3 pe-1 pt-1">
            <Button
              size="sm"
              variant={isBoard ? 'soft' : 'ghost'}
              icon={LayoutGrid}
              aria-pressed={isBoard}
              onClick={() => {
                // The board belongs to the view, so it stays as switched after the strip has
                // closed.
                toggleBoard(view)
                // The strip would cover what it has just spread out.
                setOpen(false)
              }}
            >
              {t('pages.all', 'All pages')}
            </Button>
            {designPermissions.canAddPage && !isGuest && (
              <Button size="sm" variant="ghost" icon={LayoutTemplate} onClick={() => setChoosing(true)}>
                {t('pages.addFromTemplate', 'Add from template')}
              </Button>
            )}
            <span className="flex-1" />
            <IconButton size="sm" icon={X} label={t('pages.close', 'Close')} onClick={() => setOpen(false)} />
          </div>
          <Suspense fallback={<div className="h-32" />}>
            <PageList />
          </Suspense>
        </section>
      )}
      {isChoosing && <WorkspaceTemplatesDialog onClose={() => setChoosing(false)} />}
      <button
        type="button"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
        className="touch-target absolute start-3 top-3 flex h-8 items-center gap-1.5 rounded-md border bg-card px-2.5 text-xs shadow-sm hover:bg-muted md:top-auto md:bottom-4"
      >
        <PanelsTopLeft size={14} className="text-subtle-foreground" aria-hidden />
        <span className="tnum">{t('pages.counter', 'Page {{number}} of {{total}}', { number, total })}</span>
      </button>
    </>
  )
}
