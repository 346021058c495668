import type { TransitionKind } from '~/modules/videos/motion/transitions'
import { childOf, numberOf, type ObjectIndex, readTicks, textOf } from './premiereObjects'

export type PremiereTransition = {
  effectId: string
  durationTicks: number
  alignment: 'start' | 'center' | 'end'
  startTicks: number
  endTicks: number
}

function alignmentOf(text = ''): PremiereTransition['alignment'] {
  if (/start|head/i.test(text)) return 'start'
  return /end|tail/i.test(text) ? 'end' : 'center'
}

function spanOf(transition: Element, index: ObjectIndex, length: number): [number, number] {
  const read = (name: string, other: string) =>
    readTicks(transition, name, index) || readTicks(transition, other, index) || 0
  const [start, end] = [read('Start', 'StartTime'), read('End', 'EndTime')]
  if (end > start) return [start, end]
  const number = (name: string) => numberOf(childOf(transition, name)) ?? 0
  const cut = number('CutPoint')
  if (cut > 0) return [cut - Math.floor(length / 2), cut + Math.ceil(length / 2)]
  const [first, last] = [number('InPoint'), number('OutPoint')]
  return last > first ? [first, last] : [start, end]
}

export function readTransitions(track: Element, index: ObjectIndex): PremiereTransition[] {
  return [...track.querySelectorAll('Transition')].flatMap((transition) => {
    const durationTicks = readTicks(transition, 'Duration') || (numberOf(childOf(transition, 'Duration')) ?? 0)
    if (durationTicks <= 0) return []
    const [startTicks, endTicks] = spanOf(transition, index, durationTicks)
    const effectId = textOf(childOf(transition, 'EffectID')) ?? textOf(childOf(transition, 'Name')) ?? 'Cross Dissolve'
    const alignment = alignmentOf(textOf(childOf(transition, 'Alignment')))
    return [{ effectId, durationTicks, alignment, startTicks, endTicks }]
  })
}

const types: [RegExp, TransitionKind][] = [
  [/cross dissolve|film dissolve/, 'dissolve'],
  [/dip to black|dip to white|fade/, 'fade'],
  [/push|slide/, 'slide-left'],
  [/wipe/, 'wipe-right'],
  [/zoom/, 'zoom-in'],
  [/blur/, 'blur'],
]

export function mapTransitionType(effect: string): TransitionKind {
  const name = effect.trim().toLowerCase()
  return types.find(([words]) => words.test(name))?.[1] ?? 'fade'
}
