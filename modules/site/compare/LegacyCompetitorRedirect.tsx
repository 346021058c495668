import { useEffect, useEffectEvent } from 'react'
import { legacyComparisonPath } from '~/modules/site/services/data/slugs'
import { useSitePlace } from '~/modules/site/services/SitePlace'

/** Old links name only the other tool. */
export function LegacyCompetitorRedirect({ competitor }: { competitor: string }) {
  const { navigate } = useSitePlace()
  const leadOn = useEffectEvent(() => navigate(legacyComparisonPath(decodeURIComponent(competitor)), { replace: true }))
  useEffect(() => leadOn(), [])
  return null
}
