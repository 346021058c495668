import { TextSection } from '~/modules/canvas/editor/inspector/TextSection'
import { useEditorState, useSelectedElements } from './CanvasEditorContext'
import { BrushSection } from './inspector/BrushSection'
import { EffectsSection } from './inspector/EffectsSection'
import { ExportSection } from './inspector/ExportSection'
import { FillSection } from './inspector/FillSection'
import { MaskSection } from './inspector/MaskSection'
import { PageSection } from './inspector/PageSection'
import { PositionSection } from './inspector/PositionSection'

const painted = new Set(['text', 'rectangle', 'circle', 'svg-path', 'shape', 'icon', 'frame', 'section'])

const drawingLines = new Set(['pencil', 'pen', 'line', 'arrow'])

/** What can be set of the chosen elements, or of the page while there are none. */
export function Inspector() {
  const elements = useSelectedElements()
  const { tool } = useEditorState()
  if (drawingLines.has(tool)) return <BrushSection />
  if (!elements.length) return <PageSection />
  return (
    <>
      <PositionSection elements={elements} />
      <MaskSection elements={elements} />
      {elements.every(({ type }) => type === 'text') && <TextSection elements={elements} />}
      {elements.every(({ type }) => painted.has(type)) && <FillSection elements={elements} />}
      <EffectsSection elements={elements} />
      <ExportSection />
    </>
  )
}
