import { useEffect, useEffectEvent } from 'react'
import { useCanvasEditor } from './CanvasEditorContext'
import { useGoTo } from './useGoTo'

/** A link may lead to one element of the design. */
export function useAskedElement(): void {
  const { store } = useCanvasEditor().design
  const goTo = useGoTo()
  const go = useEffectEvent(() => {
    const elementId = new URLSearchParams(location.search).get('element')
    const page = store.pages.get().find(({ elements }) => elements.some(({ id }) => id === elementId))
    if (elementId && page) goTo({ pageId: page.id, elementId })
  })
  useEffect(() => go(), [])
}
