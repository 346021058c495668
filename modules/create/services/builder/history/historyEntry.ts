import { restingVersions, type DesignVersion } from '~/modules/create/services/versions/versions'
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

/** How many parts a version has, where that is known. */
export const partsOf = ({ settings }: DesignVersion): number | undefined => {
  const { parts } = jsonObject(settings)
  return typeof parts === 'number' ? parts : undefined
}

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

type Translate = (key: string, english: string, values?: { count: number }) => string

/** How long ago something was, in the largest whole unit. */
export function formatHistoryAge(at: string | number | Date, t: Translate, now = Date.now()): string {
  const seconds = Math.max(0, Math.floor((now - new Date(at).getTime()) / 1000))
  const [minutes, hours] = [Math.floor(seconds / 60), Math.floor(seconds / 3600)]
  if (seconds < 5) return t('builder:historyPanel.relativeTime.justNow', 'just now')
  if (minutes < 1) return t('builder:historyPanel.relativeTime.secondsAgo', '{{count}} s ago', { count: seconds })
  if (hours < 1) return t('builder:historyPanel.relativeTime.minutesAgo', '{{count}} min ago', { count: minutes })
  if (hours < 24) return t('builder:historyPanel.relativeTime.hoursAgo', '{{count}} h ago', { count: hours })
  return t('builder:historyPanel.relativeTime.daysAgo', '{{count}} d ago', { count: Math.floor(hours / 24) })
}
