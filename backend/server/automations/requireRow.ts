/** Row rules skip what somebody may not change without a word. */
export function requireRow<Row>([row]: Row[]): Row {
  if (row === undefined) throw Object.assign(new Error('No row was changed'), { code: '42501' })
  return row
}
