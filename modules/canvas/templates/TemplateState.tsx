import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { TemplateStatus } from '~/modules/create/services/projects/TemplateStatus'

/** Of the design that is open as a template. */
export function TemplateState() {
  const { design, designId, saveDocument, keepPicture } = useCanvasEditor()
  const saving = { persistence: design.persistence, saveDocument }
  return <TemplateStatus id={designId} kind="design" saving={saving} keepPicture={keepPicture} />
}
