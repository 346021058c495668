import type { ReactNode } from 'react'
import { asProjectKind, projectKinds } from '~/shared/editor/projects/projectKinds'
import { describeCanvasFormat } from '~/modules/canvas/document/canvasFormat'
import { useCanvasEditor, useCanvasEditorState, useSelectedElements } from '~/modules/canvas/editor/CanvasEditorContext'
import { useDesignName } from '~/modules/canvas/editor/designName'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DetailFields } from './details/DetailFields'
import { PermissionsOverview } from './details/PermissionsOverview'
import { layerName } from './layerRows'
import { PanelSectionBoundary } from './PanelSectionBoundary'

function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="border-b px-4 py-4 first:pt-0 last:border-0">
      <h3 className="truncate pb-2 text-sm font-semibold">{title}</h3>
      <PanelSectionBoundary section={title}>{children}</PanelSectionBoundary>
    </section>
  )
}

function Fact({ title, children }: { title: string; children: ReactNode }) {
  return (
    <div className="flex gap-2 py-1 text-sm">
      <dt className="w-22 shrink-0 text-muted-foreground">{title}</dt>
      <dd className="min-w-0 flex-1 wrap-anywhere">{children}</dd>
    </div>
  )
}

/** What the design is. */
function DesignFacts() {
  const { t } = useTranslation('editor')
  const { design, productMode } = useCanvasEditor()
  const { pages, canvasWidth, canvasHeight, designMetadataLocal: metadata } = useCanvasEditorState()
  const kind = projectKinds[asProjectKind(productMode)].one
  const format = describeCanvasFormat(canvasWidth, canvasHeight)
  const { source_template_name: template } = metadata
  const name = useDesignName()
  return (
    <dl className="pb-3">
      <Fact title={t('details.name', 'Name')}>{name}</Fact>
      <Fact title={t('details.kind', 'Kind')}>
        {design.projectType === 'template' ? t('details.template', 'Template') : t(kind.key, kind.english)}
      </Fact>
      <Fact title={t('details.format', 'Format')}>{t(format.key, format.english, format.values)}</Fact>
      <Fact title={t('details.pages', 'Pages')}>{pages.length}</Fact>
      {template && <Fact title={t('details.madeFrom', 'Made from')}>{template}</Fact>}
    </dl>
  )
}

/** What is known about the design and the chosen elements, and what its template allows. */
export function DetailsPanel() {
  const { t } = useTranslation('editor')
  const { isGuest } = useCanvasEditor()
  const chosen = useSelectedElements()
  const [first] = chosen
  const ids = chosen.map(({ id }) => id)
  const chosenTitle =
    first && chosen.length === 1
      ? layerName(first)
      : t('details.chosen', '{{count}} elements', { count: chosen.length })
  return (
    <div className="min-h-0 flex-1 overflow-y-auto">
      {first && !isGuest && (
        <Section title={chosenTitle}>
          {first.bannerName && chosen.length === 1 && (
            <dl className="pb-3">
              <Fact title={t('details.block', 'Block')}>{first.bannerName}</Fact>
            </dl>
          )}
          <DetailFields key={ids.join()} elementIds={ids} />
        </Section>
      )}
      <Section title={t('details.design', 'Design')}>
        <DesignFacts />
        {!isGuest && <DetailFields />}
      </Section>
      <Section title={t('details.allowed', 'What its template allows')}>
        <PermissionsOverview />
      </Section>
    </div>
  )
}
