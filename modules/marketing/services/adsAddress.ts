const pages: Record<string, string> = {
  settings: '/settings',
  platforms: '/accounts',
  recommendations: '/recommendations',
  rules: '/rules',
  programs: '/programs',
}

/** Messages and older links name the ads as a tab of the campaigns: `/marketing?tab=advertise&adtab=settings`. */
export const adsAddress = (params: URLSearchParams): string | undefined =>
  params.get('tab') === 'advertise' ? `/marketing/ads${pages[params.get('adtab') ?? ''] ?? ''}` : undefined
