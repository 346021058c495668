import { File, LayoutTemplate } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useWebsite } from '~/modules/websites/screen/websiteEditor'
import { KeepBlockDialog } from '~/shared/builder/blocks/KeepBlockDialog'
import { BlockPicture } from '~/shared/builder/blocks/BlockPicture'
import { useDraggedBlocks } from '~/shared/builder/blocks/useDraggedBlocks'
import { usePageEditor } from '~/shared/builder/pageEditor'
import { usePageClipboard } from '~/shared/builder/parts/usePageClipboard'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { directionOf } from '~/packages/core/languages/directionOf'
import { languageOfTag } from '~/packages/core/languages/formats'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { cssOfPage, findPage } from '~/shared/builder/pages/builtPages'
import { PagePreviewFrame } from '~/shared/builder/PagePreviewFrame'
import { StageZoom } from '~/shared/builder/stage/StageZoom'
import { useObservable } from '~/shared/editor/observable'
import { Skeleton } from '~/shared/ui/Skeleton'

const BuilderStage = lazyPart(() => import('~/shared/builder/stage/BuilderStage').then((file) => file.BuilderStage))

const openings = ['opening', 'picture-and-text', 'header']

/** A page that has nothing of its own yet offers how it can begin. */
function EmptyPage({ hasHeader }: { hasHeader: boolean }) {
  const { t } = useTranslation('website')
  const { blocks, add } = usePageEditor()
  return (
    <div className="pointer-events-none absolute inset-0 z-sticky flex items-center justify-center p-6">
      <section className="pointer-events-auto grid max-w-lg gap-4 rounded-lg bg-card p-6 shadow-md">
        <div>
          <h2 className="heading flex items-center gap-2 text-lg">
            <LayoutTemplate size={20} className="text-muted-foreground" aria-hidden />
            {t('empty.title', 'How should this page begin?')}
          </h2>
          <p className="text-sm text-muted-foreground">
            {t('empty.text', 'Choose a start, or drag anything from Add onto the page.')}
          </p>
        </div>
        <ul className="grid auto-cols-fr grid-flow-col gap-3">
          {openings.map((id) => {
            const block = hasHeader && id === 'header' ? undefined : blocks.find((one) => one.id === id)
            return (
              block && (
                <li key={id}>
                  <button
                    type="button"
                    onClick={() => add(block.markup())}
                    className="group grid w-full gap-1 text-start text-xs"
                  >
                    <BlockPicture marks={block.marks} />
                    {t(block.name.key, block.name.english)}
                  </button>
                </li>
              )
            )
          })}
        </ul>
      </section>
    </div>
  )
}

function ReadOnlyPage() {
  const site = useObservable(useWebsite().content)
  const current = useObservable(useWebsite().current)
  const page = findPage(site, current)
  return (
    <div className="min-w-0 flex-1 bg-stage p-6">
      {page && (
        <PagePreviewFrame isReadable html={page.html} css={cssOfPage(site, page)} className="size-full bg-white" />
      )}
    </div>
  )
}

/** The page at hand, with the way to the others at its foot. */
export function WebsiteStage({ onPages }: { onPages: () => void }) {
  const { t } = useTranslation('website')
  const { pages, view, isReadOnly, add } = usePageEditor()
  const website = useWebsite()
  const { pages: all } = useObservable(website.content)
  const current = useObservable(pages.current)
  const builder = useObservable(pages.builder)
  useObservable(pages.changes)
  const [isKeeping, setKeeping] = useState(false)
  const at = all.findIndex(({ id }) => id === current)

  useDraggedBlocks()

  usePageClipboard(isReadOnly ? undefined : builder, add)
  const parts = builder
    ?.getWrapper()
    ?.components()
    .models.map((part) => String(part.get('tagName')))
  const isEmpty = parts?.every((part) => part === 'header' || part === 'footer')
  return (
    <div className="relative flex min-w-0 flex-1">
      {isReadOnly ? (
        <ReadOnlyPage />
      ) : (
        <Suspense
          fallback={
            <div className="flex-1 bg-stage p-6">
              <Skeleton rows={8} />
            </div>
          }
        >
          <BuilderStage
            pages={pages}
            view={view}
            onKeep={() => setKeeping(true)}
            onDocument={(page) => {
              const { language } = website.content.get().facts.seo
              page.documentElement.dir = directionOf(languageOfTag(language || document.documentElement.lang))
            }}
          />
        </Suspense>
      )}
      {isEmpty && !isReadOnly && <EmptyPage hasHeader={parts?.includes('header') === true} />}
      <div className="pointer-events-none absolute inset-x-4 bottom-4 z-sticky flex items-center justify-between *:pointer-events-auto">
        <button
          type="button"
          onClick={onPages}
          className="flex h-9 max-w-56 items-center gap-2 rounded-md bg-card px-3 text-sm shadow-sm hover:bg-muted"
        >
          <File size={16} className="shrink-0 text-muted-foreground" aria-hidden />
          <span className="truncate font-medium">{all[at]?.name}</span>
          <span className="tnum shrink-0 text-muted-foreground">
            {t('pages.place', '{{number}} of {{total}}', { number: at + 1, total: all.length })}
          </span>
        </button>
        {!isReadOnly && (
          <span className="max-md:hidden">
            <StageZoom pages={pages} view={view} />
          </span>
        )}
      </div>
      {isKeeping && <KeepBlockDialog onClose={() => setKeeping(false)} />}
    </div>
  )
}
