import { useSyncExternalStore } from 'react'
import { useEditorAdapter } from './editorAdapter'

/** The chosen picture or film, in whose place another one can come. */
export function useReplaceable(kind: 'image' | 'video'): string | undefined {
  const adapter = useEditorAdapter()
  const read = () => {
    if (kind === 'image') return adapter.getSelectedImageElement()?.id
    return adapter.replaceVideo && adapter.getSelectedVideoElement()?.id
  }
  return useSyncExternalStore(adapter.onSelectionChange, read)
}
