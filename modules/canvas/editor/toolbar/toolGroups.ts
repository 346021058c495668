import { inFiles } from '~/shared/editor/frame/editorPanel'
import type { ToolEntry, ToolGroup } from './toolGroup'

const groups = inFiles(import.meta.glob<{ default: ToolGroup }>('./*.tools.ts', { eager: true }))

type Opened = { isViewerRole: boolean; hasAccount: boolean; isWhiteboard: boolean; isOpenCanvas: boolean }

/** Who may only look has no tools that change the page, neither on the bar nor by a key. */
export const toolGroupsFor = ({ isViewerRole, hasAccount, isWhiteboard, isOpenCanvas }: Opened): ToolGroup[] =>
  groups.filter(
    ({ of = 'design', forViewers, needsAccount }) =>
      (of === 'everything' || (of === 'openCanvas' ? isOpenCanvas : (of === 'whiteboard') === isWhiteboard)) &&
      (forViewers || !isViewerRole) &&
      (hasAccount || !needsAccount),
  )

export const toolsFor = (opened: Opened): ToolEntry[] => toolGroupsFor(opened).flatMap(({ tools }) => tools)
