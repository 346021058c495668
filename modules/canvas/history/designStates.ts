import { jsonObject } from '~/packages/db/jsonObject'
import { type DesignVersion, partsOf, pictureOf, restingVersions } from '~/shared/editor/versions/versions'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { HistoryStep, HistorySteps } from '~/shared/editor/history/editorHistory'
import { writtenTable } from './stepNames'

export const countElements = (pages: DesignPage[]): number =>
  pages.reduce((sum, { elements }) => sum + elements.length, 0)

type Made = HistoryStep<DesignPage[]>

/** A state of the design that one can look at and return to. */
export type DesignState = {
  timestamp: number
  /** How the design is now. */
  isCurrent: boolean
  /** By how many elements it differs from the state before it. */
  change?: number
  /** Nothing where only the version itself tells it. */
  parts?: number
} & (
  | { step: { made: Made; count: number; pages: DesignPage[]; page?: DesignPage; isTakenBack: boolean } }
  | { step?: undefined; version: DesignVersion; picture?: string }
)

/** The page of a step on which something is another than before. */
const changedPage = (before: DesignPage[], after: DesignPage[]): DesignPage | undefined =>
  after.find((page, index) => page !== before[index]) ?? after[0]

/** Cells of one table that were written one after the other are one state. */
function isWrittenOn(made: Made, next: Made | undefined): boolean {
  if (!next) return false
  const table = writtenTable(made)
  return table !== undefined && writtenTable(next) === table
}

function stepStates({ done, undone }: HistorySteps<DesignPage[]>): DesignState[] {
  const all = [...done, ...undone]
  let begun: DesignPage[] | undefined
  return all.flatMap((made, index): DesignState[] => {
    const { at, after } = made
    const before = begun ?? made.before
    if (!before || !after) return []
    begun = index !== done.length - 1 && isWrittenOn(made, all[index + 1]) ? before : undefined
    if (begun) return []
    const parts = countElements(after)
    const page = changedPage(before, after)
    return [
      {
        timestamp: at,
        isCurrent: index === done.length - 1,
        change: parts - countElements(before),
        parts,
        step: { made: { ...made, before }, count: index + 1, pages: after, page, isTakenBack: index >= done.length },
      },
    ]
  })
}

/**
 * All that one can return to, the newest first: what `userId` did since the design was opened, step by step, and versions from
 * before or of others. `versions` come with the newest first.
 */
export function designStates(
  steps: HistorySteps<DesignPage[]>,
  versions: DesignVersion[],
  userId: string,
): DesignState[] {
  const [first] = steps.done
  const [newest] = versions
  // What was saved since the first step is one of the steps: listed too, it would push the others away under the mouse. Only what
  // the server has changed in the person's name is none.
  const isOfSteps = (version: DesignVersion) =>
    !!first &&
    Date.parse(version.created_at) >= first.at &&
    (version === newest || (version.created_by === userId && !jsonObject(version.settings).job))
  const resting = restingVersions(versions)
  const stored = resting.map((version, index): DesignState => {
    const parts = partsOf(version)
    const before = resting[index + 1] && partsOf(resting[index + 1]!)
    return {
      timestamp: Date.parse(version.created_at),
      isCurrent: !first && version === newest,
      change: parts === undefined || before === undefined ? undefined : parts - before,
      parts,
      version,
      picture: pictureOf(version, versions),
    }
  })
  const older = stored.filter((_, index) => !isOfSteps(resting[index]!))
  return [...stepStates(steps).toReversed(), ...older].toSorted((one, other) => other.timestamp - one.timestamp)
}
