import type { Companion } from './openCompanion'
import type { Rule } from './rules'

/** All rules of an app, in the order of their tables. */
export const readRules = ({ sql, schema }: Companion): Promise<Rule[]> =>
  sql.query<Rule>(
    `select tablename as "table", policyname as name, qual as "using", with_check as "check"
     from pg_policies where schemaname = $1 order by tablename, policyname`,
    [schema],
  )
