import { forbidden } from '~/packages/core/errors/forbidden'

/**
 * The rows that a change has reached. The rules of the database skip what they protect without an error, so a change
 * that reached none was refused.
 */
export function requireChanged<Row>(rows: Row[]): [Row, ...Row[]] {
  const [first, ...others] = rows
  if (first === undefined) throw forbidden()
  return [first, ...others]
}
