export type ReadinessStatus = 'complete' | 'incomplete' | 'unknown' | 'optional'

/** One step of setting a workspace up. */
export type ReadinessCheck<Context> = {
  id: string
  title: string
  actionLabel: string
  href: string
  tone?: string
  /** The lowest comes first. */
  priority: number
  isRelevant: (context: Context) => boolean
  getStatus: (context: Context) => ReadinessStatus
}

type Step = Pick<ReadinessCheck<never>, 'id' | 'title' | 'actionLabel' | 'href' | 'priority'> & {
  tone: string
  status: ReadinessStatus
}

export type Readiness = {
  state: 'loading' | 'healthy' | 'empty' | 'in-progress'
  /** From 0 to 100. */
  score: number
  checks: Step[]
  completedCount: number
  totalCount: number
  nextBestAction: Step | null
}

/** How far a workspace is set up, and what to do next. Steps whose state is not known yet do not count. */
export function evaluateWorkspaceReadiness<Context>(checks: ReadinessCheck<Context>[], context: Context): Readiness {
  const steps = checks
    .filter((check) => check.isRelevant(context))
    .map(({ isRelevant: _1, getStatus, tone = 'default', ...check }) => ({
      ...check,
      tone,
      status: getStatus(context),
    }))
    .filter(({ status }) => status !== 'unknown')
    .toSorted((a, b) => a.priority - b.priority)
  const isComplete = ({ status }: Step) => status === 'complete'
  const complete = steps.filter(isComplete)
  const nextBestAction = steps.find(({ status }) => status === 'incomplete') ?? null
  const state =
    steps.length === 0 ? 'loading' : !nextBestAction ? 'healthy' : complete.length === 0 ? 'empty' : 'in-progress'
  return {
    state,
    score: Math.round((complete.length / (steps.length || 1)) * 100),
    checks: [...steps.filter((step) => !isComplete(step)), ...complete],
    completedCount: complete.length,
    totalCount: steps.length,
    nextBestAction,
  }
}
