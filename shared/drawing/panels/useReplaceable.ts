import { useSyncExternalStore } from 'react'
import { type ImageSourceAccess, useEditorAdapter } from './editorAdapter'

/** The chosen picture or film, in whose place another one can come. */
export function useReplaceable(kind: 'image' | 'video'): string | undefined {
  const adapter = useEditorAdapter()
  const read = () => {
    if (kind === 'image') return adapter.getSelectedImageElement()?.id
    return adapter.replaceVideo && adapter.getSelectedVideoElement()?.id
  }
  return useSyncExternalStore(adapter.onSelectionChange, read)
}

const everywhere: ImageSourceAccess = { personal: true, workspace: true, stock: true, upload: true }

/** Where pictures may come from, for the chosen one where there is one. */
export function useImageSources(): ImageSourceAccess {
  const adapter = useEditorAdapter()
  // What is chosen decides, too.
  useReplaceable('image')
  return adapter.getImageSourceAccessForSelected?.() ?? everywhere
}
