import { useQuery } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

const columns = 'preset_key, display_name, description, icon, brand, include_all_apps, app_ids, extra_app_ids'

/** The sets of apps that people may pick for their workspace. */
export function useAppPresets() {
  return useQuery({
    queryKey: ['app-presets'],
    queryFn: async ({ signal }) => {
      const presets = backendClient
        .from('app_presets')
        .select(columns)
        .eq('is_active', true)
        .eq('user_selectable', true)
      const { data } = await presets.order('display_order').abortSignal(signal).throwOnError()
      return data
    },
  })
}
