import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useHasAi } from '~/packages/core/rights/useHasAi'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'

/** Whether the person may have AI change the open design. On a whiteboard there is no page to be made. */
export function useMayAskAi(): boolean {
  const { isGuest, isViewerRole, isWhiteboard } = useCanvasEditor()
  const hasAi = useHasAi()
  const mayUseAi = useModuleAccess().canAccess('ai', 'view')
  return mayUseAi && hasAi && !isGuest && !isViewerRole && !isWhiteboard
}
