import type { LucideIcon } from 'lucide-react'
import type { Tool } from '~/modules/canvas/editor/editorState'
import type { ElementKind } from '~/packages/core/templates/rules/permissionCatalogue'
import type { Text } from '~/packages/core/text'

export type ToolEntry = {
  tool: Tool
  icon: LucideIcon
  label: Text
  shortcut?: string
  /** On the bar of a whiteboard where there is no room for all of them. */
  onPhones?: boolean
}

/** What a `<name>.tools.ts` in this folder says of tools that belong together. */
export type ToolGroup = {
  id: string
  /** Its place on the bar, from the start. */
  order: number
  /** Behind one button of this name. Without a name each tool stands on the bar. */
  label?: Text
  /** Designs have it where nothing is said. Keys of tools mean something else on a whiteboard. */
  of?: 'whiteboard' | 'openCanvas' | 'everything'
  /** Changes nothing on the page, so that those who may only look have it, too. */
  forViewers?: boolean
  /** Not for those who came by a link without signing in. */
  needsAccount?: boolean
  /** What they put onto a page, as the rules of templates call it. */
  adds?: ElementKind
  tools: ToolEntry[]
}

export const toolGroup = (group: ToolGroup): ToolGroup => group
