import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { GatewaySettings } from '~/modules/gateway/client/gatewayClient'
import { modelsFor } from './models'

/** What a form lacks before anything can be sent, in one sentence. Nothing while that is not known. */
export function useMissing(settings: GatewaySettings | undefined, kind?: string): string | undefined {
  const { t } = useTranslation('gateway')
  if (!settings) return undefined
  if (!settings.isConnected) {
    return t('missing.provider', 'No AI provider is connected. Whoever runs this copy sets AI_GATEWAY_URL.')
  }
  if (kind && modelsFor(settings, kind).length === 0) {
    return t('missing.model', 'No model for this is available. Whoever runs this copy adds one to AI_MODELS.')
  }
  return undefined
}
