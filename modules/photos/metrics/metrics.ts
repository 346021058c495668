type Timing = {
  samples: Float64Array
  written: number
  last: number
  max: number
  calls: number
  callsPerFrame: number
}
type Interaction = { name: string; start: number }

const ringSize = 240
const frameWindow = 1000

let isEnabled = false
const totals = new Map<string, number>()
let perFrame = new Map<string, number>()
const gauges = new Map<string, number>()
const timings = new Map<string, Timing>()
let frames: number[] = []
let frameCount = 0

const taskStarts = new Float64Array(64)
const taskEnds = new Float64Array(64)
let taskIndex = 0
let longTasks = 0
let longestTask = 0
let quietTasks = 0
let longestQuietTask = 0
let observer: PerformanceObserver | undefined
let open: Interaction | undefined

export const metricsEnabled = (): boolean => isEnabled

export function enableMetrics(isOn: boolean): void {
  isEnabled = isOn
  if (isOn) startLongTaskObserver()
}

export function countMetric(name: string, amount = 1): void {
  if (!isEnabled) return
  totals.set(name, (totals.get(name) ?? 0) + amount)
  perFrame.set(name, (perFrame.get(name) ?? 0) + amount)
}

export function setGauge(name: string, value: number): void {
  if (isEnabled) gauges.set(name, value)
}

export function recordTiming(name: string, milliseconds: number): void {
  if (!isEnabled) return
  const empty = { samples: new Float64Array(ringSize), written: 0, last: 0, max: 0, calls: 0, callsPerFrame: 0 }
  const timing = timings.get(name) ?? empty
  timings.set(name, timing)
  timing.samples[timing.written % ringSize] = milliseconds
  timing.written += 1
  timing.calls += 1
  timing.last = milliseconds
  timing.max = Math.max(timing.max, milliseconds)
}

export function timeSync<Result>(name: string, work: () => Result): Result {
  if (!isEnabled) return work()
  const start = performance.now()
  try {
    return work()
  } finally {
    recordTiming(name, performance.now() - start)
  }
}

export async function timeAsync<Result>(name: string, work: () => Promise<Result>): Promise<Result> {
  if (!isEnabled) return work()
  const start = performance.now()
  try {
    return await work()
  } finally {
    recordTiming(name, performance.now() - start)
  }
}

/** Told of each drawn frame, with what it took. */
export function recordFrame(milliseconds: number): void {
  if (!isEnabled) return
  recordTiming('frame', milliseconds)
  frames.push(performance.now())
  frameCount += 1
  perFrame = new Map()
  for (const timing of timings.values()) {
    timing.callsPerFrame = timing.calls
    timing.calls = 0
  }
}

export const beginInteraction = (name: string): void => {
  open = { name, start: performance.now() }
}
export const endInteraction = (): void => {
  open = undefined
}

/** How much of an interval long tasks took. */
export function blockedMsBetween(start: number, end: number): number {
  let blocked = 0
  for (let at = 0; at < Math.min(taskIndex, taskStarts.length); at++)
    blocked += Math.max(0, Math.min(end, taskEnds[at] ?? 0) - Math.max(start, taskStarts[at] ?? 0))
  return blocked
}

export function noteLongTask({ startTime, duration }: Pick<PerformanceEntry, 'startTime' | 'duration'>): void {
  const at = taskIndex % taskStarts.length
  taskStarts[at] = startTime
  taskEnds[at] = startTime + duration
  taskIndex += 1
  longTasks += 1
  longestTask = Math.max(longestTask, duration)
  if (open) return
  quietTasks += 1
  longestQuietTask = Math.max(longestQuietTask, duration)
}

export function startLongTaskObserver(): void {
  if (observer || typeof PerformanceObserver === 'undefined') return
  const made = new PerformanceObserver((list) => list.getEntries().forEach(noteLongTask))
  try {
    made.observe({ entryTypes: ['longtask'] })
    observer = made
  } catch {
    // This browser tells nothing of them.
  }
}

export type TimingSummary = {
  name: string
  lastMs: number
  avgMs: number
  p95Ms: number
  maxMs: number
  callsPerFrame: number
}

export function summarizeTiming(name: string, timing: Omit<Timing, 'calls'>): TimingSummary {
  const { samples, written, last, max, callsPerFrame } = timing
  const count = Math.min(written, samples.length)
  if (count === 0) return { name, lastMs: 0, avgMs: 0, p95Ms: 0, maxMs: 0, callsPerFrame: 0 }
  const sorted = samples.slice(0, count).sort()
  return {
    name,
    lastMs: last,
    avgMs: sorted.reduce((sum, sample) => sum + sample, 0) / count,
    p95Ms: sorted[Math.min(count - 1, Math.floor(0.95 * count))] ?? 0,
    maxMs: max,
    callsPerFrame,
  }
}

export function metricsSnapshot() {
  const now = performance.now()
  frames = frames.filter((time) => now - time < frameWindow)
  const summaries = [...timings].map(([name, timing]) => summarizeTiming(name, timing))
  const frame = summaries.find(({ name }) => name === 'frame')
  return {
    fps: frames.length,
    frameTimeMs: frame?.lastMs ?? 0,
    avgFrameMs: frame?.avgMs ?? 0,
    p95FrameMs: frame?.p95Ms ?? 0,
    maxFrameMs: frame?.maxMs ?? 0,
    frameCount,
    timings: summaries.filter((one) => one !== frame).toSorted((one, other) => other.avgMs - one.avgMs),
    perFrame: Object.fromEntries(perFrame),
    totals: Object.fromEntries(totals),
    gauges: Object.fromEntries(gauges),
    longTasks,
    longestTaskMs: longestTask,
    longTasksOutside: quietTasks,
    longestTaskOutsideMs: longestQuietTask,
    open: open && { ...open, blockedMs: blockedMsBetween(open.start, now) },
    interactive: open !== undefined,
  }
}
