import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { WhiteboardTemplates } from '~/modules/canvas/whiteboard/templates/WhiteboardTemplates'
import { TemplatesPanel } from './TemplatesPanel'

/** What a design can go on from: a board has templates of its own. */
export const CanvasTemplatesPanelWrapper = () =>
  useCanvasEditor().isWhiteboard ? <WhiteboardTemplates /> : <TemplatesPanel />
