import { expect, it } from 'vitest'
import { newPasswordProblem, passwordScore } from './passwordStrength'

it.each([
  ['kiln', 0],
  ['glazes7', 1],
  ['glazes and fire', 3],
  ['Glaze 7', 3],
  ['Glaze and fire 7', 5],
])('gives "%s" %i points', (password, score) => {
  expect(passwordScore(password)).toBe(score)
})

it.each([
  ['glazes7', 'glazes7', 'short'],
  ['glazes and fire', 'glazes and fir', 'different'],
  ['glazes and fire', 'glazes and fire', undefined],
])('judges "%s" repeated as "%s"', (password, repeated, problem) => {
  expect(newPasswordProblem(password, repeated)).toBe(problem)
})
