import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { translations } from '~/packages/core/translations'
import { errorMessageOf } from '~/packages/db/backendError'

/** Why something failed, in the words of whoever refused it. Of lost connections and half answers browsers speak in words of their own. */
export function reasonOf(error: unknown, otherwise?: string): string {
  if (error instanceof SyntaxError)
    return translations.t('common:failure.garbled', 'The service did not answer properly')
  if (!isNetworkFailure(error)) return errorMessageOf(error, otherwise)
  const { t } = translations
  return onlineMonitor.online
    ? t('common:failure.again', 'Try again in a moment')
    : t('common:failure.offline', 'This needs a connection. Try again when you are back online')
}
