import { backendClient } from '~/packages/db/backendClient'

export type HomeApp = {
  id: string
  name: string
  description: string | null
  icon: string | null
  category: string | null
}

const columns = 'id, name, description, icon, category'

/** The apps that the platform offers under a brand, in their order. */
export async function fetchHomeApps(brandSlug: string, signal: AbortSignal): Promise<HomeApp[]> {
  const apps = (selected: string) =>
    backendClient
      .from('app_registry')
      .select(selected)
      .eq('status', 'online')
      .eq('is_core_eligible', true)
      .order('display_order', { nullsFirst: false })
      .order('name')
      .abortSignal(signal)
  const ofBrand = await apps(`${columns}, brand_slug`)
    .or(`brand_slug.is.null,brand_slug.eq.${JSON.stringify(brandSlug)}`)
    .overrideTypes<HomeApp[], { merge: false }>()
  if (!ofBrand.error) return ofBrand.data
  // A platform with one brand has no such column.
  if (!/column .*brand_slug.* does not exist/i.test(ofBrand.error.message)) throw ofBrand.error
  const { data } = await apps(columns).overrideTypes<HomeApp[], { merge: false }>().throwOnError()
  return data
}
