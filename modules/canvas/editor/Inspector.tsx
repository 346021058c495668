import { Suspense, useEffect } from 'react'
import { usePart } from '~/shared/editor/observable'
import { inFiles } from '~/shared/editor/frame/editorPanel'
import { whenAtRest } from '~/shared/editor/saving/whenAtRest'
import { SectionErrorBoundary } from '~/shared/errors/SectionErrorBoundary'
import { Skeleton } from '~/shared/ui/Skeleton'
import { useCanvasEditor, useSelectedElements } from './CanvasEditorContext'
import type { InspectorSectionPart } from './inspector/inspectorSections'

const sections = inFiles(
  import.meta.glob<{ default: InspectorSectionPart }>('./inspector/*.section.ts', { eager: true }),
)

const drawingLines = new Set(['pencil', 'pen', 'line', 'arrow'])

/** What can be set of the chosen elements, or of the page while there are none. */
export function Inspector() {
  const elements = useSelectedElements()
  const { state } = useCanvasEditor().design
  const tool = usePart(state, (now) => now.tool)
  const isShaping = usePart(state, ({ shaping }) => shaping !== undefined)
  const chosen = isShaping ? 'point' : elements.length ? 'elements' : 'page'
  const of = drawingLines.has(tool) ? 'line' : chosen
  const shown = sections.filter((section) => section.of === of && (section.fits?.(elements) ?? true))
  // All together, and before they are needed: a choice is answered at once.
  useEffect(() => whenAtRest(() => sections.forEach(({ Content }) => Content.preload()), 300), [])
  return (
    <Suspense fallback={<Skeleton rows={6} size="panel" />}>
      {shown.map(({ of, order, Content }) => (
        <SectionErrorBoundary key={`${of} ${order}`}>
          <Content elements={elements} />
        </SectionErrorBoundary>
      ))}
    </Suspense>
  )
}
