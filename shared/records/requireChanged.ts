/**
 * The rows that a change has reached. The rules of the database skip what they protect without an error, so a change
 * that reached none was refused.
 */
export function requireChanged<Row>(rows: Row[]): [Row, ...Row[]] {
  const [first, ...others] = rows
  if (first === undefined) throw Object.assign(new Error('No row was changed'), { code: '42501' })
  return [first, ...others]
}
