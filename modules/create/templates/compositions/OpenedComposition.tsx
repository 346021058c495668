import { comma } from '~/packages/core/languages/comma'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { TemplatePreview } from '~/shared/drawing/templates/gallery/TemplatePreview'
import { Button } from '~/shared/ui/Button'
import type { ComposedWish } from './composeByRule'
import { CompositionPreviewRenderer } from './CompositionPreviewRenderer'
import { compositionId } from './compositionIds'
import { useBeginComposition } from './useBeginComposition'
import { useCompositions } from './useCompositions'

type Props = { wish: ComposedWish; id: string; onOpen: (id: string) => void }

/** One of the designs for a wish, larger, with the way into the editor. */
export function OpenedComposition({ wish, id, onOpen }: Props) {
  const { t } = useTranslation('studio')
  const begin = useBeginComposition(wish)
  const { data } = useCompositions(wish)
  const designs = data?.designs.map((design, place) => ({ ...design, id: compositionId(place) })) ?? []
  const at = designs.findIndex((design) => design.id === id)
  const design = designs[at]
  if (!design) return null
  const { page, preview } = design
  const { colorScheme, typography } = preview
  const { width, height, unit } = wish.contentType
  const colors = [colorScheme.background, colorScheme.text, colorScheme.accent]
  const fonts = [typography.headlineFont, typography.bodyFont].filter((family) => family !== undefined)
  return (
    <TemplatePreview
      template={{ id, name: page.name, original: { width, height, unit }, page_count: 1 }}
      previous={designs[at - 1]}
      next={designs[at + 1]}
      onOpen={onOpen}
      actions={
        <Button variant="primary" onClick={() => begin(page)}>
          {t('templates:use', 'Use template')}
        </Button>
      }
    >
      <div className="overflow-hidden rounded-xs shadow-md">
        <CompositionPreviewRenderer page={page} />
      </div>
      <dl className="mt-6 grid grid-cols-[auto_1fr] items-center gap-x-6 gap-y-3 text-sm">
        <dt className="text-muted-foreground">{t('compositions.colors', 'Colors')}</dt>
        <dd className="flex gap-2">
          {[...new Set(colors)].map((color) => (
            <span
              key={color}
              title={color}
              className="size-5 rounded-full border border-input"
              style={{ backgroundColor: color }}
            />
          ))}
        </dd>
        <dt className="text-muted-foreground">{t('compositions.typefaces', 'Fonts')}</dt>
        <dd>{[...new Set(fonts)].join(comma())}</dd>
      </dl>
    </TemplatePreview>
  )
}
