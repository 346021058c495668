import { Suspense, useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usePart } from '~/shared/editor/observable'
import { inFiles } from '~/shared/editor/frame/editorPanel'
import { whenAtRest } from '~/shared/editor/saving/whenAtRest'
import { SectionErrorBoundary } from '~/shared/errors/SectionErrorBoundary'
import { Skeleton } from '~/shared/ui/Skeleton'
import { Tabs } from '~/shared/ui/Tabs'
import { useCanvasEditor, useSelectedElements } from './CanvasEditorContext'
import type { InspectorSectionPart } from './inspector/inspectorSections'

const sections = inFiles(
  import.meta.glob<{ default: InspectorSectionPart }>('./inspector/*.section.ts', { eager: true }),
)

const drawingLines = new Set(['pencil', 'pen', 'line', 'arrow'])

/** What can be set of the chosen elements, or of the page while there are none. */
export function Inspector() {
  const { t } = useTranslation('editor')
  const [tab, setTab] = useState<'elements' | 'motion'>('elements')
  const elements = useSelectedElements()
  const { state } = useCanvasEditor().design
  const tool = usePart(state, (now) => now.tool)
  const isShaping = usePart(state, ({ shaping }) => shaping !== undefined)
  const isCellAsked = usePart(state, ({ cell }) => cell !== undefined)
  if (isCellAsked && tab === 'motion') setTab('elements')
  const chosen = isShaping ? 'point' : elements.length ? tab : 'page'
  const of = drawingLines.has(tool) ? 'line' : chosen
  const shown = sections.filter((section) => section.of === of && (section.fits?.(elements) ?? true))
  // All together, and before they are needed: a choice is answered at once.
  useEffect(() => whenAtRest(() => sections.forEach(({ Content }) => Content.preload()), 300), [])
  return (
    <>
      {of === tab && (
        <div className="px-4 pt-3">
          <Tabs
            variant="segmented"
            label={t('inspector.tabs', 'What to set')}
            value={tab}
            onChange={setTab}
            tabs={[
              { value: 'elements', label: t('inspector.design', 'Design') },
              { value: 'motion', label: t('inspector.animate', 'Animate') },
            ]}
          />
        </div>
      )}
      <Suspense fallback={<Skeleton rows={6} size="panel" />}>
        {shown.map(({ of, order, Content }) => (
          <SectionErrorBoundary key={`${of} ${order}`}>
            <Content elements={elements} />
          </SectionErrorBoundary>
        ))}
      </Suspense>
    </>
  )
}
