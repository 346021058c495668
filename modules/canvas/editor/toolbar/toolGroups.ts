import { inFiles } from '~/shared/editor/frame/editorPanel'
import type { ToolEntry, ToolGroup } from './toolGroup'

const groups = inFiles(import.meta.glob<{ default: ToolGroup }>('./*.tools.ts', { eager: true }))

type Person = { isViewerRole: boolean; hasAccount: boolean }

/** Who may only look has no tools that change the page, neither on the bar nor by a key. */
export const toolGroupsFor = ({ isViewerRole, hasAccount }: Person): ToolGroup[] =>
  groups.filter(({ forViewers, needsAccount }) => (forViewers || !isViewerRole) && (hasAccount || !needsAccount))

export const toolsFor = (person: Person): ToolEntry[] => toolGroupsFor(person).flatMap(({ tools }) => tools)
