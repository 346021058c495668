/*
 * Compares a typed password with that of the account, and limits wrong tries for each account.
 */
import type { Account } from '~/backend/server/auth/accounts'
import { isPassword } from '~/backend/server/auth/passwords'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'

/**
 * Ten tries in 15 minutes, counted by account.
 */
const tries = sharedLimiter('own password', 10, 15 * 60_000)

/** Whether somebody who is signed in knows the password of their account. */
export async function isOwnPassword(sql: Sql, account: Account, typed: string): Promise<boolean> {
  // The try is taken before comparing and given back only on success, so simultaneous guesses
  // count too. An account without a password always uses one up.
  if (!(await tries.take(sql, account.id)))
    throw new FunctionProblem(429, 'Too many wrong passwords. Try again in a few minutes')
  const isRight = Boolean(account.encrypted_password && (await isPassword(typed, account.encrypted_password)))
  if (isRight) await tries.giveBack(sql, account.id)
  return isRight
}
