import { localText, readJson } from '~/packages/db/textStore'
import { createObservable } from '~/shared/editor/observable'
import type { Tour, TourStep } from './tours'

export type TourRunState = {
  status: 'idle' | 'running'
  tour?: Tour
  steps: TourStep[]
  stepIndex: number
  /** What follows by itself. */
  queue: Tour[]
  runTotal: number
  runPosition: number
  source: string
  /** Where the run began, for a tour that leads to another page. */
  returnTo?: string
  completedTourIds: string[]
}

type Completion = (tourId: string, end: { runEnded: boolean; returnTo?: string }) => void

const idle: Omit<TourRunState, 'completedTourIds'> = {
  status: 'idle',
  steps: [],
  stepIndex: 0,
  queue: [],
  runTotal: 0,
  runPosition: 0,
  source: '',
}
const leftKey = 'zorvex:left_tour'

export const tourRun = createObservable<TourRunState>({ ...idle, completedTourIds: [] })
const listeners = new Set<Completion>()

export function onTourCompleted(listener: Completion): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** Where a tour leads; the frame is explained on Home to those who are in an editor, which has its own. */
export const pageOf = ({ page, isInPlace }: Tour): string | undefined =>
  page ?? (isInPlace || document.querySelector('[data-tour="global-search"]') ? undefined : '/home')

/** The first tour begins, and the others follow by themselves. */
export function startTours([first, ...queue]: Tour[], source: string): void {
  if (!first) return
  const isHere = ({ target }: TourStep) => document.querySelector(`[data-tour="${target}"]`) !== null
  const tour = first.isInPlace ? { ...first, steps: first.steps.filter(isHere) } : first
  const returnTo = [tour, ...queue].some(pageOf) ? location.pathname + location.search : undefined
  const left = readJson<{ id: string; stepIndex: number }>(localText.get(leftKey))
  const stepIndex = left?.id === tour.id && left.stepIndex < tour.steps.length ? left.stepIndex : 0
  localText.remove(leftKey)
  const run = { runTotal: queue.length + 1, runPosition: 1, source, returnTo }
  tourRun.set({ ...tourRun.get(), ...run, status: 'running', tour, steps: tour.steps, stepIndex, queue })
}

/** Goes one step on, to the next tour of the run, or ends it. */
export function advanceTour(): void {
  const run = tourRun.get()
  const { status, tour, steps, stepIndex, queue, returnTo } = run
  if (status !== 'running' || !tour) return
  if (stepIndex < steps.length - 1) return tourRun.set({ ...run, stepIndex: stepIndex + 1 })
  const completedTourIds = [...new Set([...run.completedTourIds, tour.id])]
  const [next, ...rest] = queue
  const following = next && {
    tour: next,
    steps: next.steps,
    stepIndex: 0,
    queue: rest,
    runPosition: run.runPosition + 1,
  }
  tourRun.set(following ? { ...run, ...following, completedTourIds } : { ...idle, completedTourIds })
  for (const listener of listeners) listener(tour.id, { runEnded: !next, returnTo })
}

export function goToStep(stepIndex: number): void {
  const run = tourRun.get()
  if (run.steps[stepIndex]) tourRun.set({ ...run, stepIndex })
}
export const goBackInTour = (): void => goToStep(tourRun.get().stepIndex - 1)

/** It goes on from the same step when it is started again. */
export function leaveTour(): void {
  const { tour, stepIndex, completedTourIds } = tourRun.get()
  if (tour) localText.set(leftKey, JSON.stringify({ id: tour.id, stepIndex }))
  tourRun.set({ ...idle, completedTourIds })
}
