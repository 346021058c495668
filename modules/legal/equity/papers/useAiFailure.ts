import { AIGatewayError } from '~/packages/core/ai/gatewayErrors'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'

/** Tells of an AI that has failed, by the kind of its failure. */
export function useAiFailure() {
  const { t } = useTranslation('equity')
  return (error: Error, otherwise: string) => {
    const failure = error instanceof AIGatewayError ? error : error.cause
    const { type, status } = failure instanceof AIGatewayError ? failure : { type: '', status: 0 }
    const title =
      type === 'rate_limit_error' || status === 429
        ? t('i18n.rateLimitExceededPleaseWaitA', 'Rate limit exceeded. Please wait a moment and try again.')
        : type === 'auth_error' || status === 401
          ? t('i18n.sessionExpiredPleaseSignInAgain', 'Session expired. Please sign in again.')
          : error instanceof SyntaxError
            ? otherwise
            : error.message || otherwise
    showToast({ kind: 'error', title })
  }
}
