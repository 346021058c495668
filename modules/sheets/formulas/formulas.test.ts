import { expect, it } from 'vitest'
import { functionHintAt } from '~/modules/sheets/editing/functionHint'
import { evaluateArithmetic } from './compile'
import { matchesCriterion } from './criteria'
import { DIV0, ERR, NUM } from './errors'
import { findFormulaReferences, shiftFormulaReferences } from './references'

it.each([
  ['2+3*4', 14],
  ['2^3^2', 64],
  ['-2^2', 4],
  ['2^-1', 0.5],
  ['-7%3', -1],
  ['100%-25%', 0.75],
  ['10*50%', 5],
  ['0*(1/0)', DIV0],
  ['5%0', DIV0],
  ['10^400', NUM],
  ['(-8)^(1/3)', NUM],
  ['2a', ERR],
  ['(2+3', 5],
  ['5+', 5],
  ['2)3', 2],
  ['1e-3', 0.001],
  ['1.2.3', 0],
])('works out %s', (text, result) => expect(evaluateArithmetic(text)).toBe(result))

it.each([
  [5, '>3', true],
  [2, '>3', false],
  [10, '<>10', false],
  ['Apple', 'a*', true],
  ['apple', '=Apple', false],
  ['abcd', 'a.c*', false],
  ['plate, 27 cm', '*2? cm', true],
  [null, '', true],
  ['x', '>3', false],
])('tells whether %s matches %s', (value, criterion, holds) => expect(matchesCriterion(value, criterion)).toBe(holds))

it('does not take long for a pattern that almost fits', () => {
  expect(matchesCriterion('a'.repeat(50_000), `${'a*'.repeat(50)}b`)).toBe(false)
})

it('moves references to another cell, except what is fixed and what is no reference', () => {
  expect(shiftFormulaReferences('=A1+$B$2+C$3', 1, 1)).toBe('=B2+$B$2+D$3')
  expect(shiftFormulaReferences('=A1', -5, 0)).toBe('=A1')
  expect(shiftFormulaReferences('="A1"&A1&LOG10(B1)', 1, 0)).toBe('="A1"&A2&LOG10(B2)')
  expect(shiftFormulaReferences("=Q1!A1+'Plan B2'!A1", 1, 0)).toBe("=Q1!A2+'Plan B2'!A2")
})

it('finds references, with one colour for the same cells', () => {
  const found = findFormulaReferences('=SUM(A1:B2)+A1+B2:A1+XFD1+"C3"')
  expect(found.map(({ text, start, colorIndex }) => [text, start, colorIndex])).toEqual([
    ['A1:B2', 5, 0],
    ['A1', 12, 1],
    ['B2:A1', 15, 0],
  ])
})

it('names the function and its part at the caret', () => {
  const hint = (text: string) => {
    const found = functionHintAt(text, text.length)
    return found && `${found.fn.name} ${found.paramIndex}`
  }
  expect(hint('=SUM(A1,')).toBe('SUM 1')
  expect(hint('=IF(A1>0,"a,b",')).toBe('IF 2')
  expect(hint('=SUM(1,2,3,4,5')).toBe('SUM 2')
  expect(hint('=SUM(1)+')).toBeUndefined()
})
