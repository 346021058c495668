/*
 * Collects the default exports of the files beside it that end in .panel.ts, so a new panel needs
 * no entry in a list; the eager import brings in the descriptions, while components wait behind
 * load.
 */
import { inFiles } from '~/shared/editor/frame/editorPanel'
import type { EditorPanel } from '~/shared/editor/frame/editorPanel'

export const filmPanels = inFiles(
  import.meta.glob<{ default: EditorPanel & { order: number } }>('./*.panel.ts', { eager: true }),
)
