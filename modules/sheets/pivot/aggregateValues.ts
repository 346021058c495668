/*
 * Computes one figure from a list of records and decides whether a record passes a filter. Figures
 * first drop empty values, and all but the two counts then work on what can be read as a number.
 * Filters compare loosely or strictly depending on the operator. Nothing here knows of days, so
 * callers have to convert them beforehand.
 */
import type { Aggregation, PivotFilter, PivotFilterValue, PivotRecord } from './pivotConfig'

const sumOf = (numbers: number[]) => numbers.reduce((sum, number) => sum + number, 0)

function medianOf(numbers: number[]): number {
  const sorted = numbers.toSorted((one, other) => one - other)
  // For 1, 2, 3, 10 the middle is 2, so the upper value is 3 and the median (2 + 3) / 2 = 2.5.
  const middle = sorted.length >> 1
  const upper = sorted[middle] ?? 0
  return sorted.length % 2 === 1 ? upper : ((sorted[middle - 1] ?? 0) + upper) / 2
}

/**
 * Divides by the full count, not by one less: 2 and 4 give 1.
 */
function deviationOf(numbers: number[]): number {
  const mean = sumOf(numbers) / numbers.length
  return Math.sqrt(sumOf(numbers.map((number) => (number - mean) ** 2)) / numbers.length)
}

/** Empty ones never count. What has no number has no sum, either. */
export function aggregateValues(records: PivotRecord[], field: string, aggregation: Aggregation): number | null {
  const values = records.flatMap(({ [field]: value }) =>
    value === null || value === undefined || value === '' ? [] : [value],
  )
  if (aggregation === 'count') return values.length
  // Compared as text, so the number 1 and the text "1" count once.
  if (aggregation === 'countDistinct') return new Set(values.map(String)).size
  const numbers = values.map(Number).filter((number) => !Number.isNaN(number))
  // Also keeps the smallest and largest from coming out as Infinity, and the average from dividing
  // by 0.
  if (numbers.length === 0) return null
  switch (aggregation) {
    case 'sum':
      return sumOf(numbers)
    case 'average':
      return sumOf(numbers) / numbers.length
    case 'min':
      return numbers.reduce((least, number) => Math.min(least, number), Infinity)
    case 'max':
      return numbers.reduce((most, number) => Math.max(most, number), -Infinity)
    case 'median':
      return medianOf(numbers)
    case 'stdDev':
      return deviationOf(numbers)
    default:
      return null
  }
}

/** For comparing: nothing is 0 where a cell is empty, and no number where it is missing. */
const toNumber = (value: unknown) => (value === undefined ? NaN : Number(value ?? 0))

const textOf = (wanted: PivotFilterValue) => (typeof wanted === 'object' ? '' : String(wanted ?? ''))

/**
 * Null and undefined are equal to each other and to nothing else. Values of different types are
 * compared as numbers, so "5" equals 5.
 */
function isEqual(value: PivotRecord[string], wanted: PivotFilterValue): boolean {
  if (value === undefined || value === null || wanted === undefined || wanted === null)
    return (value ?? null) === (wanted ?? null)
  if (typeof value === typeof wanted) return value === wanted
  return Number(value) === Number(wanted)
}

export function matchesPivotFilter(record: PivotRecord, { field, operator, value: wanted }: PivotFilter): boolean {
  const value = record[field]
  // Comparisons with NaN are false, so missing values and words pass none of the four below.
  const [number, limit] = [toNumber(value), toNumber(wanted)]
  switch (operator) {
    case 'eq':
      return isEqual(value, wanted)
    case 'neq':
      return !isEqual(value, wanted)
    case 'gt':
      return number > limit
    case 'gte':
      return number >= limit
    case 'lt':
      return number < limit
    case 'lte':
      return number <= limit
    case 'in':
      // Strict, unlike eq: the text "5" is not found in a list that holds the number 5.
      return typeof wanted === 'object' && wanted !== null && wanted.some((one) => one === value)
    case 'contains':
      return String(value ?? '')
        .toLowerCase()
        .includes(textOf(wanted).toLowerCase())
    default:
      return false
  }
}
