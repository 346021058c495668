import { queryOptions, type QueryClient } from '@tanstack/react-query'
import { forgetFlowsOfBrands } from '~/modules/auth/services/flows/flowsData'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'

/** Every preset, also those that are off. */
export const allPresetsQuery = queryOptions({
  queryKey: ['app-presets-admin'],
  queryFn: async ({ signal }) => {
    const presets = backendClient.from('app_presets').select().order('display_order').order('preset_key')
    return (await presets.abortSignal(signal).throwOnError()).data
  },
})

/** Those that can be given to a workspace. */
export const presetsQuery = queryOptions({
  ...allPresetsQuery,
  select: (presets) => presets.filter(({ is_active }) => is_active),
})

type Tables = Database['public']['Tables']
export type Preset = Tables['app_presets']['Row']
export type OnboardingFlow = Tables['onboarding_flows']['Row']

export const flowsQuery = queryOptions({
  queryKey: ['onboarding-flows'],
  queryFn: async ({ signal }) => {
    const flows = backendClient.from('onboarding_flows').select().order('is_system', { ascending: false })
    return (await flows.order('display_name').abortSignal(signal).throwOnError()).data
  },
})

/** After a preset or a flow was saved. What edited it is closed in the end. */
export async function refreshPresetQueries(queryClient: QueryClient, onClose?: () => void): Promise<void> {
  forgetFlowsOfBrands()
  const names = ['app-presets-admin', 'app-presets', 'onboarding-flows', 'onboarding-flow-resolved', 'platform-counts']
  await Promise.all(names.map((name) => queryClient.invalidateQueries({ queryKey: [name] })))
  onClose?.()
}
