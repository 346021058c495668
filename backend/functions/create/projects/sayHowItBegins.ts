import type { Sql } from '~/backend/server/database/database'

/** The projects that this transaction makes were not begun here, and do not count as that. */
export const sayHowItBegins = (sql: Sql, how: 'copied' | 'imported') =>
  sql.query(`select set_config('zorvex.begins', $1, true)`, [how])
