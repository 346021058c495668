import { type EditorPanel, inFiles } from '~/shared/editor/frame/editorPanel'

/** Each `<name>.panel.ts` in this folder is a panel of the editor for documents. */
export const panels = inFiles(import.meta.glob<{ default: EditorPanel }>('./*.panel.ts', { eager: true }))
