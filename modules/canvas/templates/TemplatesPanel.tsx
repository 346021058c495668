import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { ArrowLeft, SearchX } from 'lucide-react'
import { useState } from 'react'
import { describeCanvasFormat } from '~/modules/canvas/document/canvasFormat'
import { useCanvasEditor, useCanvasEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { ElementGroup } from '~/modules/canvas/editor/panels/elements/ElementGroup'
import { chooseEmptyFrame } from '~/modules/canvas/tools/frames'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ReadOn } from '~/shared/drawing/panels/ReadOn'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import { countTemplateUse } from '~/shared/drawing/templates/countTemplateUse'
import { type GalleryPlace, galleryStart } from '~/shared/drawing/templates/gallery/galleryPlace'
import { LanguageChoice } from '~/shared/drawing/templates/gallery/LanguageChoice'
import { TemplateCategories } from '~/shared/drawing/templates/gallery/TemplateCategories'
import { useTemplateTaxonomy } from '~/shared/drawing/templates/gallery/useTemplateTaxonomy'
import { useTemplates } from '~/shared/drawing/templates/gallery/TemplateList'
import { PagesBelowEachOther, TemplatePages } from '~/shared/drawing/templates/gallery/TemplatePages'
import { useTemplateFacts } from '~/shared/drawing/templates/gallery/useTemplateFacts'
import { templateContentQuery } from '~/shared/drawing/templates/templateContent'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { showToast } from '~/shared/ui/showToast'
import { PhotoLayouts } from './PhotoLayouts'
import { sizeNameGroup } from './sizeNameGroup'
import { filledPages, fittedPage, photoPage } from './templatePages'
import { TemplateTiles } from './TemplateTiles'
import { useSizeFallbackTemplates } from './useSizeFallbackTemplates'
import { useTemplatePages } from './useTemplatePages'

/** The gallery at the side of a design: what fits the open page first, then all of it by category. */
export function TemplatesPanel() {
  const [place, setPlace] = useState<GalleryPlace>(galleryStart)
  const [opened, setOpened] = useState<CanvasTemplate>()
  if (opened) return <OpenedTemplate template={opened} onClose={() => setOpened(undefined)} />
  return (
    <Gallery place={place} onChange={(next) => setPlace((before) => ({ ...before, ...next }))} onOpen={setOpened} />
  )
}

type GalleryProps = {
  place: GalleryPlace
  onChange: (next: Partial<GalleryPlace>) => void
  onOpen: (template: CanvasTemplate) => void
}

const fewest = 6

function Gallery({ place, onChange, onOpen }: GalleryProps) {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { canvasWidth: width, canvasHeight: height } = useCanvasEditorState()
  const { query, templates } = useTemplates(place)
  const { data: ofWorkspace } = useTemplateTaxonomy()
  const { data: fitting = [] } = useSizeFallbackTemplates(editor.effectiveWorkspaceId, { width, height })
  const [showsAll, setShowsAll] = useState(false)
  const { take, question } = useTemplatePages(() => chooseEmptyFrame(editor))
  const group = sizeNameGroup(describeCanvasFormat(width, height).english)
  const isNarrowed = place.search !== '' || place.category !== ''
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
      <SearchField
        size="sm"
        label={t('templates:search', 'Search templates')}
        value={place.search}
        onChange={(search) => onChange({ search })}
      />
      {!isNarrowed && fitting.length > 0 && (
        <ElementGroup title={t('templates.ofSize', 'For this page size')}>
          <TemplateTiles templates={showsAll ? fitting : fitting.slice(0, fewest)} onOpen={onOpen} />
          {fitting.length > fewest && !showsAll && (
            <div className="pt-2">
              <Button size="sm" variant="ghost" onClick={() => setShowsAll(true)}>
                {t('templates.allOfSize', 'Show all {{count}}', { count: fitting.length })}
              </Button>
            </div>
          )}
        </ElementGroup>
      )}
      {!isNarrowed && (
        <ElementGroup title={t('photoGrid.title', 'Photo grids')}>
          <PhotoLayouts
            onChoose={(layout) =>
              take({ pages: [photoPage({ width, height }, layout)], name: t('photoGrid.one', 'Photo grid') })
            }
          />
        </ElementGroup>
      )}
      <ElementGroup title={t('templates.byCategory', 'All templates')}>
        <div className="-mx-4 pb-3 md:-mx-6">
          <TemplateCategories
            place={place}
            onChange={onChange}
            ofWorkspace={ofWorkspace}
            isMeant={(slug) => group !== null && sizeNameGroup(slug) === group}
          />
        </div>
        <QueryView query={query} size="panel" errorTitle={t('templates:failed', 'Templates could not be loaded')}>
          {() =>
            templates.length > 0 ? (
              <TemplateTiles templates={templates} onOpen={onOpen} />
            ) : (
              <EmptyState
                size="panel"
                icon={SearchX}
                title={t('templates:noMatch', 'No templates match')}
                actions={
                  isNarrowed && (
                    <Button size="sm" onClick={() => onChange(galleryStart)}>
                      {t('common:clearFilters', 'Clear filters')}
                    </Button>
                  )
                }
              />
            )
          }
        </QueryView>
        {query.hasNextPage && !query.isFetchNextPageError && (
          <ReadOn key={query.data?.pages.length} onSeen={() => void query.fetchNextPage()} />
        )}
      </ElementGroup>
      {question}
    </div>
  )
}

/** A template with its pages, and the ways in which it can be used here. */
function OpenedTemplate({ template, onClose }: { template: CanvasTemplate; onClose: () => void }) {
  const { t, i18n } = useTranslation('editor')
  const { canvasWidth: width, canvasHeight: height } = useCanvasEditorState()
  const facts = useTemplateFacts(template)
  const [wanted, setWanted] = useState(i18n.language)
  const {
    data: content,
    isFetching,
    isPlaceholderData,
  } = useQuery({
    ...templateContentQuery(template.id, wanted),
    placeholderData: keepPreviousData,
  })
  const { isOpenCanvas, effectiveWorkspaceId: workspaceId } = useCanvasEditor()
  const { take, question } = useTemplatePages(() => {
    countTemplateUse(template.id, workspaceId)
    onClose()
  })
  const filled = filledPages(content?.pages ?? [])
  const isOfSize =
    isOpenCanvas || filled.every((page) => Math.abs(page.width - width) < 2 && Math.abs(page.height - height) < 2)
  const use = (isFitted: boolean) => {
    if (filled.length > 0)
      return take({
        pages: isFitted ? filled.map((page) => fittedPage(page, { width, height })) : filled,
        name: template.name,
      })
    showToast({
      kind: 'error',
      title: t('common:canvasTemplatesPanel.templateNoContent', 'Template has no content'),
    })
    return onClose()
  }
  return (
    <>
      <div className="flex shrink-0 items-center gap-1 ps-3 pe-4 pb-3">
        <IconButton size="sm" icon={ArrowLeft} label={t('templates:allTemplates', 'All templates')} onClick={onClose} />
        <div className="min-w-0 flex-1">
          <h3 className="truncate text-sm font-medium">{template.name}</h3>
          <p className="tnum truncate text-xs text-muted-foreground">{facts}</p>
        </div>
      </div>
      <div className="min-h-0 flex-1 overflow-y-auto bg-stage px-4 py-4">
        {!!content?.languages?.length && (
          <div className="mb-4">
            <LanguageChoice languages={content.languages} value={content.language} onChange={setWanted} />
          </div>
        )}
        {content && filled.length > 0 ? (
          <PagesBelowEachOther pages={content.pages} />
        ) : (
          <TemplatePages id={template.id} />
        )}
      </div>
      <div className="grid shrink-0 gap-2 border-t p-4">
        <Button
          variant="primary"
          loading={isPlaceholderData || (isFetching && !content)}
          onClick={() => use(!isOfSize)}
        >
          {isOfSize ? t('templates:use', 'Use template') : t('templates.fit', 'Fit into this page')}
        </Button>
        {!isOfSize && (
          <Button loading={isPlaceholderData} onClick={() => use(false)}>
            {t('templates.ownSize', 'Use with its own size')}
          </Button>
        )}
      </div>
      {question}
    </>
  )
}
