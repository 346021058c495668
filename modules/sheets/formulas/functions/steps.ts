import type { Functions } from './definition'
import { ofNumbers, roundBy } from './mathematics'

type Round = (steps: number) => number

/** The next whole step. What stands so close to one is one that the machine could not write: 0.07 is seven times 0.01. */
function toStep(number: number, step: number, round: Round): number {
  const steps = number / step
  const near = Math.round(steps)
  const whole = Math.abs(steps - near) < 1e-9 * Math.max(1, Math.abs(near)) ? near : round(steps)
  return Number((whole * step).toPrecision(15))
}

const usual = (round: Round) =>
  ofNumbers('', (number, step = 1) => {
    if (step === 0) return 0
    return number > 0 && step < 0 ? NaN : toStep(number, step, round)
  })

/** Whatever sign the step has. Below zero the third number turns the direction around. */
const mathematical = (round: Round) =>
  ofNumbers('', (number, step = 1, mode = 0) => {
    if (step === 0) return 0
    const size = Math.abs(step)
    return number < 0 && mode !== 0 ? -toStep(-number, size, round) : toStep(number, size, round)
  })

/** Amounts that go up or down to whole steps, such as prices to 0.05. */
export const steps: Functions = {
  CEILING: usual(Math.ceil),
  FLOOR: usual(Math.floor),
  'CEILING.MATH': mathematical(Math.ceil),
  'CEILING.PRECISE': mathematical(Math.ceil),
  'ISO.CEILING': mathematical(Math.ceil),
  'FLOOR.MATH': mathematical(Math.floor),
  'FLOOR.PRECISE': mathematical(Math.floor),
  TRUNC: ofNumbers('', roundBy(Math.floor)),
  QUOTIENT: ofNumbers('', (number, divisor = 0) =>
    divisor === 0 ? NaN : Math.sign(number / divisor) * toStep(Math.abs(number / divisor), 1, Math.floor),
  ),
}
