import { useQueryClient } from '@tanstack/react-query'
import type { useBrandToWear } from '~/modules/canvas/brand/useBrandToWear'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useBrandFonts } from '~/shared/fonts/brandFonts'
import { designChat } from './designChat'
import type { Surroundings } from './wish'

/** The chat about the open design, with what it may use of the brand. */
export function useDesignChat({ worn, kit }: ReturnType<typeof useBrandToWear>) {
  const editor = useCanvasEditor()
  const userId = useUserId()
  const queryClient = useQueryClient()
  const { data: fonts } = useBrandFonts(editor.effectiveWorkspaceId)
  const around: Surroundings = { userId, queryClient, brand: worn, brandName: kit?.name, fonts: fonts?.files }
  return { chat: designChat(editor, userId), around }
}
