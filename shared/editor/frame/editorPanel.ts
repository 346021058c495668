import type { LucideIcon } from 'lucide-react'
import type { ComponentType } from 'react'
import { type LatePart, lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { fetchNext } from '~/packages/core/boot/promptPart'
import type { Text } from '~/packages/core/text'

/** What a `<name>.panel.ts` says of a panel at the side. Its code comes when it is first opened, or once the editor stands. */
type PanelFile = {
  id: string
  /** Its place on the rail, from the top. */
  order: number
  icon: LucideIcon
  label: Text
  /** Shown to those who may only look, too. */
  forViewers?: boolean
  /** Shows what the workspace has, of which guests see nothing. */
  isOfWorkspace?: boolean
  load: () => Promise<ComponentType>
}

export type EditorPanel = Omit<PanelFile, 'load'> & {
  Content: LatePart<object>
  /** What waits there for the person. It shows as a dot. */
  notice?: Text
}

export function editorPanel({ load, ...panel }: PanelFile): EditorPanel {
  // Whoever loses the connection while they work opens panels all the same.
  fetchNext(load)
  return { ...panel, Content: lazyWithRetry(load) }
}

/** What an editor finds by `import.meta.glob(…, { eager: true })`, in its order. */
export const inFiles = <Part extends { order: number }>(files: Record<string, { default: Part }>): Part[] =>
  Object.values(files)
    .map((file) => file.default)
    .sort((first, second) => first.order - second.order)

/** Opens a panel from a part of the screen that does not hold it. */
export const openPanel = (panelId: string): void =>
  void window.dispatchEvent(new CustomEvent('editor:open-panel', { detail: { panelId } }))
