import { queryOptions, type QueryClient } from '@tanstack/react-query'
import { forgetFlowsOfBrands } from '~/modules/auth/services/flows/flowsData'
import { text } from '~/packages/core/text'
import type { Translate } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'

/** Every preset, also those that are off. */
export const allPresetsQuery = backendQuery(['app-presets-admin'], () =>
  backendClient.from('app_presets').select().order('display_order').order('preset_key'),
)

/** Those that can be given to a workspace. */
export const presetsQuery = queryOptions({
  ...allPresetsQuery,
  select: (presets) => presets.filter(({ is_active }) => is_active),
})

type Tables = Database['public']['Tables']
export type Preset = Tables['app_presets']['Row']
export type OnboardingFlow = Tables['onboarding_flows']['Row']

export const flowsQuery = backendQuery(['onboarding-flows'], () =>
  backendClient.from('onboarding_flows').select().order('display_name'),
)

const usualName = text('flows:usual', 'The usual way in')
const usualText = text('flows:usualText', 'The words that everybody reads, to begin a flow of your own with')

/** Those of the platform are named as in the choice of workspaces. */
export const presetWords = ({ preset_key, display_name, description }: Preset, t: Translate) => ({
  name: t(`welcome:bundle.${preset_key}.name`, display_name ?? preset_key),
  description: description ? t(`welcome:bundle.${preset_key}.text`, description) : undefined,
})

/** What a flow is called. That of the platform is stored in English, until somebody gives it another name. */
export const flowName = ({ flow_key, display_name }: OnboardingFlow, t: Translate): string =>
  display_name === usualName.english ? t(usualName.key, usualName.english) : (display_name ?? flow_key)

export const flowText = ({ description }: OnboardingFlow, t: Translate): string | null =>
  description === usualText.english ? t(usualText.key, usualText.english) : description

/** After a preset or a flow was saved. What edited it is closed in the end. */
export async function refreshPresetQueries(queryClient: QueryClient, onClose?: () => void): Promise<void> {
  forgetFlowsOfBrands()
  const names = ['app-presets-admin', 'app-presets', 'onboarding-flows', 'onboarding-flow-resolved', 'platform-counts']
  await Promise.all(names.map((name) => queryClient.invalidateQueries({ queryKey: [name] })))
  onClose?.()
}
