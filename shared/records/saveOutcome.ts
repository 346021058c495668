import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { failureText } from '~/shared/notices/showFailure'
import type { SaveOutcome } from '~/shared/ui/useEditInPlace'

/** How a change ended, for the field in which it was made. */
export async function saveOutcome(change: Promise<unknown>): Promise<SaveOutcome> {
  try {
    await change
    return 'saved'
  } catch (error) {
    return isNetworkFailure(error) ? 'unsent' : { refused: failureText(error) }
  }
}
