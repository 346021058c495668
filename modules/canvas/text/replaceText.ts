import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { ElementPatch } from '~/shared/drawing/page/element'
import type { TextSource } from '~/shared/drawing/panels/editorAdapter'
import { fittedPatches } from '~/modules/canvas/document/fittedPatches'

/** What goes with the former words: the look of single ones, and what they followed. */
const ofFormerWords: ElementPatch = {
  richText: undefined,
  content: undefined,
  contentRuns: undefined,
  lineBullets: undefined,
  lineListTypes: undefined,
  lineIndentLevels: undefined,
  companyField: undefined,
  companyEntityId: undefined,
  brandAssetId: undefined,
  brandAssetClass: undefined,
  brandAssetSnapshot: undefined,
}

/** What an element keeps of the source of its words, so that it goes on following it. */
export const followed = (source: TextSource, words: string): ElementPatch => ({
  ...source,
  ...('brandAssetId' in source && { brandAssetClass: 'text' }),
  brandAssetSnapshot: words,
})

/** Other words in a text, which keeps its place and its look. False where it may not be; what a template offers always may. */
export function replaceText(
  editor: CanvasEditor,
  id: string,
  words: string,
  source?: TextSource,
  isOffered = false,
): boolean {
  const { design, updateAnywhere } = editor
  design.commitInteraction()
  const element = design.store.find(id)
  if (!element || (!isOffered && !design.allowed([id], 'editContent').length)) return false
  const patch = { ...ofFormerWords, text: words, ...(source && followed(source, words)) }
  const page = design.store.pages.get().find(({ elements }) => elements.includes(element))
  const [[, fitted] = [id, patch]] = fittedPatches(design.store, page?.id ?? '', [[id, patch]])
  return updateAnywhere([id], fitted)
}
