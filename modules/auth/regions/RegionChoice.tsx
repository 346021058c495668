/*
 * Lets a person pick the region for their data, and draws nothing where fewer than two regions
 * exist.
 */
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { dataRegions, getRoutingRegion, keepRegion } from '~/packages/db/routingRegion'
import { Select } from '~/shared/ui/Select'
import { defaultRegionForTimeZone, regionBucketLabel } from './regions'

/** Where a new account and its workspace are kept. Shown only where there is a choice. */
export function RegionChoice() {
  const { t } = useTranslation('common')
  // A region kept earlier wins over the guess from the time zone. The function form reads both
  // only on the first render.
  const [region, setRegion] = useState(() => getRoutingRegion() || defaultRegionForTimeZone())
  if (dataRegions.length < 2) return null
  // keepRegion stores the choice outside React, so the state is set as well to redraw the select.
  const choose = (chosen: string) => {
    keepRegion(chosen)
    setRegion(chosen)
  }
  return (
    <Select
      size="lg"
      label={t('regions.label', 'Where your data is kept')}
      options={dataRegions.map(({ id }) => {
        const { flag, short } = regionBucketLabel(id, t)
        return { value: id, label: `${flag} ${short}` }
      })}
      value={region}
      onChange={choose}
    />
  )
}
