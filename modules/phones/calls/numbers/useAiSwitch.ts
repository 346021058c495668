import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { showToast } from '~/shared/ui/showToast'
import { type ManagedNumber, useNumberChange } from './numbersData'

/** Lets a voice agent answer the calls of a number, or people again. One without an agent takes the usual one. */
export function useAiSwitch({ id, voice_agent_id }: ManagedNumber) {
  const { t } = useTranslation('phone')
  const change = useNumberChange(t('phoneConfig.updateFailed', 'Failed to update'))
  const tell = async (isOn: boolean) => {
    const { data } = await backendClient.from('phone_numbers').select('voice_agent_id').eq('id', id).maybeSingle()
    const title = !isOn
      ? t('i18n.aiDisabledForThisNumber', 'AI disabled for this number')
      : !data?.voice_agent_id
        ? t('i18n.aiEnabledAssignAnAgentIn', 'AI enabled — assign an agent in Voice Agents settings to handle calls')
        : t('i18n.aiEnabledAndDefaultAgentAssigned', 'AI enabled and default agent assigned')
    // With an agent of its own the switch says it all.
    if (!isOn || !voice_agent_id) showToast({ title })
  }
  return {
    isChanging: change.isPending,
    switchAi: (isOn: boolean) =>
      change.mutate({ id, route_kind: isOn ? 'ai' : null }, { onSuccess: () => void tell(isOn) }),
  }
}
