/*
 * Lists the other places to get pictures from, each with a function that opens its panel.
 * Permissions of the design decide on three of them, and a separate hook on the assistant's.
 */
import { useMayAskAi } from '~/modules/canvas/assistant/useMayAskAi'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { OtherSource } from '~/shared/drawing/panels/mediaSearch'
import { openPanel } from '~/shared/editor/frame/editorPanel'
import { useObservable } from '~/shared/editor/observable'

type Source = 'stock' | 'brand' | 'uploads' | 'ai'

/** Where else pictures may come from, as far as the template of the design allows it. */
export function useOtherSources(here: Source): OtherSource[] {
  const { t } = useTranslation('editor')
  const { design, isGuest } = useCanvasEditor()
  const { canUse } = useObservable(design.permissions)
  const mayAskAi = useMayAskAi()
  // The order here is the order in which they are offered. Being observed, the permissions bring a
  // new list when they change.
  const all: { id: Source; name: string; isOpen: boolean }[] = [
    { id: 'brand', name: t('panels.brand', 'Brand'), isOpen: canUse('workspace') },
    { id: 'uploads', name: t('panels.uploads', 'Uploads'), isOpen: canUse('personal') },
    { id: 'stock', name: t('panels.stock', 'Stock'), isOpen: canUse('stock_image') },
    { id: 'ai', name: t('panels.ai', 'AI'), isOpen: mayAskAi },
  ]
  // An empty array adds nothing, so this filters and maps at once. With all four open and stock as
  // the current place, brand, uploads and ai remain; a guest gets none.
  return all.flatMap(({ id, name, isOpen }) =>
    isOpen && !isGuest && id !== here ? { name, open: () => openPanel(id) } : [],
  )
}
