import { useQuery } from '@tanstack/react-query'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { DesignAdapter } from '~/modules/canvas/insertion/DesignAdapter'
import { filledPages, fittedPage } from '~/modules/canvas/templates/templatePages'
import { TemplateTiles } from '~/modules/canvas/templates/TemplateTiles'
import { useTemplatePages } from '~/modules/canvas/templates/useTemplatePages'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { translations } from '~/packages/core/translations'
import { callFunction } from '~/packages/db/callFunction'
import type { StockPhoto } from '~/shared/drawing/panels/stockData'
import { useStockPlacing } from '~/shared/drawing/panels/useStockPlacing'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import { detectTemplateCategory, scoreTemplateForPrompt } from '~/shared/drawing/templates/matching/matchTemplate'
import { plainWords } from '~/shared/drawing/templates/matching/requestWords'
import { fetchTemplateContent } from '~/shared/drawing/templates/templateContent'
import { extractStockQueries } from './mediaSources'
import { templatesFor } from './styleOfWish'
import type { Surroundings } from './wish'

const most = 4

function Photos({ photos }: { photos: StockPhoto[] }) {
  const { t } = useTranslation('editor')
  const { effectiveWorkspaceId: workspaceId, designId } = useCanvasEditor()
  const { busy, addStockPhoto } = useStockPlacing({ workspaceId, designId })
  return (
    <ul className="grid grid-cols-2 gap-2">
      {photos.map((photo) => (
        <li key={photo.id}>
          <button
            type="button"
            title={t('aiAssistant.addPhoto', 'Add this photo')}
            aria-busy={busy.has(photo.id)}
            onClick={() => void addStockPhoto(photo)}
            className="block w-full overflow-hidden rounded-md hover:ring-2 hover:ring-primary aria-busy:opacity-50"
          >
            <img src={photo.src.medium ?? photo.src.large} alt={photo.alt} className="h-20 w-full object-cover" />
          </button>
        </li>
      ))}
    </ul>
  )
}

type Props = { request: string; around: Surroundings }

/** Where no AI can answer: templates and stock photos that fit the words. */
export function OfferedInstead({ request, around: { queryClient } }: Props) {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { take, question } = useTemplatePages(() => undefined)
  const { data: templates = [] } = useQuery({
    queryKey: ['templates', editor.effectiveWorkspaceId, 'for words', request],
    staleTime: 300_000,
    queryFn: async () => {
      const asked = detectTemplateCategory(request)
      const found = await templatesFor({ queryClient, editor }, asked?.matchedKeyword)
      const words = plainWords(request)
      return found
        .map((template) => ({ template, score: scoreTemplateForPrompt(template, words, asked?.category ?? words) }))
        .filter(({ score }) => score > 0)
        .toSorted((one, other) => other.score - one.score)
        .slice(0, most)
        .map(({ template }) => template)
    },
  })
  const [query = ''] = extractStockQueries(request).toReversed()
  const { data: photos = [] } = useQuery({
    queryKey: ['stock', 'photos', query, 'few'],
    staleTime: 300_000,
    enabled: query !== '' && editor.designPermissions.canUse('stock_image'),
    queryFn: async () => (await callFunction('pexels-search', { query, per_page: most })).photos.slice(0, most),
  })
  async function open(template: CanvasTemplate): Promise<void> {
    const content = await fetchTemplateContent(template.id, { language: translations.language })
    const size = editor.pageBox()
    const pages = filledPages(content?.pages ?? []).map((page) => fittedPage(page, size))
    if (pages.length > 0) take({ pages, name: template.name })
  }
  return (
    <div className="grid w-full gap-3">
      {templates.length + photos.length > 0 && (
        <p className="text-sm text-muted-foreground">{t('aiAssistant.offered', 'These may help in the meantime:')}</p>
      )}
      {templates.length > 0 && <TemplateTiles templates={templates} onOpen={(template) => void open(template)} />}
      {photos.length > 0 && (
        <DesignAdapter>
          <Photos photos={photos} />
        </DesignAdapter>
      )}
      {question}
    </div>
  )
}
