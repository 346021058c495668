import { AddMarkStep, RemoveMarkStep, ReplaceAroundStep, type Step, type Transform } from '@tiptap/pm/transform'

type Range = { from: number; to: number }

/** What a step gives another look without moving or writing a letter; nothing of any other step. */
function lookedAt(step: Step): Range | undefined {
  if (step instanceof AddMarkStep || step instanceof RemoveMarkStep) return step
  // A block that becomes another one, such as a heading, or is aligned.
  const isAround = step instanceof ReplaceAroundStep && step.insert === 1 && step.slice.size === 2
  return isAround && step.gapFrom === step.from + 1 && step.gapTo === step.to - 1 ? step : undefined
}

/**
 * Where a change gives text another look, as bold for a whole document does in thousands of steps; nothing where it does anything
 * else. The usual way to find what has changed looks at each step through all others.
 */
export function changedLook({ steps }: Pick<Transform, 'steps'>): Range | undefined {
  const range = { from: Infinity, to: 0 }
  for (const step of steps) {
    const looked = lookedAt(step)
    if (!looked) return undefined
    range.from = Math.min(range.from, looked.from)
    range.to = Math.max(range.to, looked.to)
  }
  return steps.length > 0 ? range : undefined
}
