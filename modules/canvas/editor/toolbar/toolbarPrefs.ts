import { usePersistedState } from '~/shared/ui/usePersistedState'
import type { ToolGroup } from './toolGroup'

export type ToolbarPrefs = { hiddenTools: string[]; groupOrder: string[] }

const usual: ToolbarPrefs = { hiddenTools: [], groupOrder: [] }

/** Which tools the person never uses, and the order in which they want the others. */
export function useToolbarPrefs() {
  const [prefs, change, resetToDefault] = usePersistedState('canvas-toolbar', usual)
  return {
    prefs,
    toggleTool: (tool: string) =>
      change(({ hiddenTools, ...others }) => ({
        ...others,
        hiddenTools: hiddenTools.includes(tool) ? hiddenTools.filter((id) => id !== tool) : [...hiddenTools, tool],
      })),
    setGroupOrder: (groupOrder: string[]) => change((now) => ({ ...now, groupOrder })),
    resetToDefault,
  }
}

/** Groups that the person has not put in order stand behind the others. */
export function orderedGroups(groups: ToolGroup[], { groupOrder }: ToolbarPrefs): ToolGroup[] {
  const places = new Map(groupOrder.map((id, place) => [id, place]))
  const placeOf = ({ id }: ToolGroup) => places.get(id) ?? places.size
  return groups.toSorted((first, second) => placeOf(first) - placeOf(second))
}

export const shownGroups = (groups: ToolGroup[], prefs: ToolbarPrefs): ToolGroup[] =>
  orderedGroups(groups, prefs).flatMap((group) => {
    const tools = group.tools.filter(({ tool }) => !prefs.hiddenTools.includes(tool))
    return tools.length ? { ...group, tools } : []
  })
