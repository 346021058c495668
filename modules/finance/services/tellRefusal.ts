import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { errorMessageOf, normalizeBackendError } from '~/packages/db/backendError'
import { showFailure } from '~/shared/notices/showFailure'
import { showToast } from '~/shared/ui/showToast'

/** Says why something was refused, where that was put into words for the person who asked. */
export function tellRefusal(error: unknown, title: string): void {
  if (isNetworkFailure(error) || normalizeBackendError(error).code) return showFailure(error, title)
  showToast({ kind: 'error', title, text: errorMessageOf(error) })
}
