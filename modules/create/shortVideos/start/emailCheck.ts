import { callFunction } from '~/packages/db/callFunction'
import { errorMessageOf } from '~/packages/db/backendError'

type EmailPreCheck = { emailExists: boolean; preCheckSucceeded: boolean; preCheckError?: string }

/** Whether an address has an account. An open answer is neither yes nor no. */
export async function checkEmailExists(email: string): Promise<EmailPreCheck> {
  try {
    const { exists } = await callFunction('glinto-check-email-exists', { email })
    if (typeof exists === 'boolean') return { emailExists: exists, preCheckSucceeded: true }
    return { emailExists: false, preCheckSucceeded: false, preCheckError: 'Malformed pre-check response' }
  } catch (error) {
    return { emailExists: false, preCheckSucceeded: false, preCheckError: errorMessageOf(error) }
  }
}
