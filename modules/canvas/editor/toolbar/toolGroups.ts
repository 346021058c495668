import { inFiles } from '~/shared/editor/frame/editorPanel'
import type { ToolEntry, ToolGroup } from './toolGroup'

const groups = inFiles(import.meta.glob<{ default: ToolGroup }>('./*.tools.ts', { eager: true }))

/** Who may only look has no tools that change the page, neither on the bar nor by a key. */
export const toolGroupsFor = (isReadOnly: boolean): ToolGroup[] =>
  groups.filter(({ forViewers }) => forViewers || !isReadOnly)

export const toolsFor = (isReadOnly: boolean): ToolEntry[] => toolGroupsFor(isReadOnly).flatMap(({ tools }) => tools)
