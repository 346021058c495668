import { useQuery } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

const columns =
  'preset_key, display_name, description, icon, dashboard_variant, landing_route, landing_layout, app_ids, default_views, display_order, is_active, user_selectable'

/** The sets of apps that a workspace can start with. */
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
