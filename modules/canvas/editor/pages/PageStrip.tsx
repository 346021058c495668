import { LayoutGrid, PanelsTopLeft, X } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { usePart } from '~/shared/editor/observable'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'

const PageList = lazyPart(() => import('./PageList').then((file) => file.PageList))

function AllPages({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('editor')
  return (
    <section aria-label={t('pages.all', 'All pages')} className="absolute inset-0 z-sticky flex flex-col bg-background">
      <header className="flex h-12 shrink-0 items-center border-b ps-6 pe-2">
        <h2 className="heading flex-1 text-lg">{t('pages.all', 'All pages')}</h2>
        <IconButton icon={X} label={t('pages.close', 'Close')} onClick={onClose} />
      </header>
      <div className="min-h-0 flex-1 overflow-y-auto">
        <Suspense>
          <PageList layout="grid" onOpen={onClose} />
        </Suspense>
      </div>
    </section>
  )
}

/** Says which page is open, and opens the strip of all of them. */
export function PageStrip() {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const pageId = usePart(design.state, (now) => now.pageId)
  const number = usePart(design.store.pages, (pages) => pages.findIndex(({ id }) => id === pageId) + 1)
  const total = usePart(design.store.pages, ({ length }) => length)
  const [shown, setShown] = useState<'strip' | 'all'>()
  const showAll = () => {
    // What floats over a selection has no place over all pages.
    design.select([])
    setShown('all')
  }
  if (shown === 'all') return <AllPages onClose={() => setShown(undefined)} />
  return (
    <>
      {shown === 'strip' && (
        <section
          aria-label={t('pages.strip', 'Pages')}
          className="absolute inset-x-3 bottom-16 z-sticky rounded-lg border bg-card shadow-md"
        >
          <div className="flex items-center justify-between ps-3 pe-1 pt-1">
            <Button size="sm" variant="ghost" icon={LayoutGrid} onClick={showAll}>
              {t('pages.all', 'All pages')}
            </Button>
            <IconButton size="sm" icon={X} label={t('pages.close', 'Close')} onClick={() => setShown(undefined)} />
          </div>
          <Suspense fallback={<div className="h-32" />}>
            <PageList layout="strip" />
          </Suspense>
        </section>
      )}
      <button
        type="button"
        aria-expanded={shown === 'strip'}
        onClick={() => setShown(shown ? undefined : 'strip')}
        className="touch-target absolute start-3 top-3 flex h-8 items-center gap-1.5 rounded-md border bg-card px-2.5 text-xs shadow-sm hover:bg-muted md:top-auto md:bottom-4"
      >
        <PanelsTopLeft size={14} className="text-subtle-foreground" aria-hidden />
        <span className="tnum">{t('pages.counter', 'Page {{number}} of {{total}}', { number, total })}</span>
      </button>
    </>
  )
}
