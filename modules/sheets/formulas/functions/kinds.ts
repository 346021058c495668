import { errorOf, FormulaError } from '~/modules/sheets/formulas/errors'
import { isArea, isTruth, type Value } from '~/modules/sheets/formulas/values'
import { single } from './conditions'
import { define, type Functions } from './definition'

const codes = ['#NULL!', '#DIV/0!', '#VALUE!', '#REF!', '#NAME?', '#NUM!', '#N/A']

const ofOne = (work: (value: Value) => Value) => define('', ['one'], ([value]) => work(single(value)))

/** They say what a value is, also of an error. */
export const kinds: Functions = {
  ISLOGICAL: ofOne(isTruth),
  ISNONTEXT: ofOne((value) => typeof value !== 'string' || isTruth(value)),
  'ERROR.TYPE': ofOne((value) => {
    const place = value instanceof FormulaError ? codes.indexOf(value.code) : -1
    return place === -1 ? errorOf('#N/A') : place + 1
  }),
  TYPE: define('', ['range'], ([found]) => {
    if (isArea(found) && found.values.length > 1) return 64
    const value = single(found)
    if (value instanceof FormulaError) return 16
    return isTruth(value) ? 4 : typeof value === 'string' ? 2 : 1
  }),
  N: ofOne((value) => {
    if (typeof value === 'number' || value instanceof FormulaError) return value
    return isTruth(value) && String(value).toUpperCase() === 'TRUE' ? 1 : 0
  }),
  T: ofOne((value) => (value instanceof FormulaError || (typeof value === 'string' && !isTruth(value)) ? value : '')),
}
