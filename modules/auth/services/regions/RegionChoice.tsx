import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { dataRegions, getRoutingRegion, keepRegion } from '~/packages/db/routingRegion'
import { Select } from '~/shared/ui/Select'
import { defaultRegionForTimeZone, regionBucketLabel } from './regions'

function nearestRegion(): string {
  const wanted = getRoutingRegion() || defaultRegionForTimeZone()
  return (dataRegions.find(({ id }) => id === wanted) ?? dataRegions[0])?.id ?? ''
}

/** Where a new account and its workspace are kept. Shown only where there is a choice. */
export function RegionChoice() {
  const { t } = useTranslation('common')
  const [region, setRegion] = useState(nearestRegion)
  const hasChoice = dataRegions.length > 1
  // What the field shows is where requests go, also for those who leave it as it is.
  useEffect(() => {
    if (hasChoice) keepRegion(region)
  }, [hasChoice, region])
  if (!hasChoice) return null
  return (
    <Select
      size="lg"
      label={t('regions.label', 'Where your data is kept')}
      options={dataRegions.map(({ id }) => {
        const { flag, short } = regionBucketLabel(id, t)
        return { value: id, label: `${flag} ${short}` }
      })}
      value={region}
      onChange={setRegion}
    />
  )
}
