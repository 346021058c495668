import { partsOf, restingVersions, type DesignVersion } from '~/shared/editor/versions/versions'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import type { Text } from '~/packages/core/text'
import type { BuiltPages } from '~/shared/builder/pages/builtPages'

/** A state of the pages that one can return to. */
export type HistoryEntry = {
  version: DesignVersion
  /** What somebody called it. */
  name: string
  /** What was done last, where that is known. */
  step?: Text
  /** By how many parts it differs from the one before. */
  change?: number
}

/** How many elements there are, also on pages that no builder has opened yet. */
function partsIn(component: Json | undefined): number {
  if (typeof component === 'string') return component.match(/<[a-z]/gi)?.length ?? 0
  if (Array.isArray(component)) return component.reduce<number>((sum, part) => sum + partsIn(part), 0)
  if (!component) return 0
  const { type, components } = jsonObject(component)
  return (type === 'textnode' || type === 'wrapper' ? 0 : 1) + partsIn(components)
}

export const countParts = ({ pages }: BuiltPages): number =>
  pages.reduce((sum, { component }) => sum + partsIn(component), 0)

function stepOf({ settings }: DesignVersion): Text | undefined {
  const { key, english } = jsonObject(jsonObject(settings).step)
  return typeof key === 'string' && typeof english === 'string' ? { key, english } : undefined
}

/** The versions of a project as its history shows them, the newest first. */
export function historyEntries(versions: DesignVersion[]): HistoryEntry[] {
  const resting = restingVersions(versions)
  return resting.map((version, index) => {
    const parts = partsOf(version)
    const before = resting
      .slice(index + 1)
      .map(partsOf)
      .find((count) => count !== undefined)
    return {
      version,
      name: jsonText(jsonObject(version.settings).name),
      step: stepOf(version),
      change: parts === undefined || before === undefined ? undefined : parts - before,
    }
  })
}
