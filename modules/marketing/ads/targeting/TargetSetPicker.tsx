/*
 * Offers the target sets that are kept for one network and hands the picked one to the caller, who
 * fills the form from it. The sets come from the same query as the list of target sets, so a set
 * saved or deleted there changes the options here. While they load there is nothing to see either.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Select } from '~/shared/ui/Select'
import { platformsOf } from './targetSets'
import { targetSetsQuery, type TargetSet } from './targetingData'

type Props = { platform: AdPlatform; onApply: (set: TargetSet) => void }

/** Fills a form from a target set. Nothing where none is kept for the network. */
export function TargetSetPicker({ platform, onApply }: Props) {
  const { t } = useTranslation('ads')
  const { data = [] } = useQuery(targetSetsQuery(useWorkspaceId()))
  // Only for what the select shows. The set goes out once, on the pick, so later changes to it do
  // not reach the form.
  const [chosen, setChosen] = useState('')
  const sets = data.filter((set) => platformsOf(set).includes(platform))
  if (sets.length === 0) return null
  return (
    <Select
      label={t('i18n.useTargetSet', 'Use Target Set')}
      placeholder={t('i18n.selectATargetSetToAuto', 'Select a target set to auto-fill...')}
      help={t(
        'i18n.selectingATargetSetWillPopulate',
        'Selecting a target set will populate fields below. You can still override manually.',
      )}
      value={chosen}
      onChange={(id) => {
        const set = sets.find((one) => one.id === id)
        if (!set) return
        setChosen(id)
        onApply(set)
      }}
      options={sets.map(({ id, name }) => ({ value: id, label: name }))}
    />
  )
}
