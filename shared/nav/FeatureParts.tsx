import { Suspense } from 'react'
import { useFeatures } from './featureContext'
import { isNavItemVisible } from './navItems'
import { useNavVisibility } from './useNavVisibility'

/** What the features offer for a place, as far as this person may see it. */
export function useFeatureParts(place: string) {
  const { parts } = useFeatures()
  const visibility = useNavVisibility()
  return parts.filter((part) => part.place === place && isNavItemVisible(part, visibility))
}

/** Draws what other features add to the page of a record, each as it arrives. */
export function FeatureParts({ place, recordId }: { place: string; recordId: string }) {
  return useFeatureParts(place).map(({ Part, order }, index) => (
    <Suspense key={`${order} ${index}`} fallback={null}>
      <Part recordId={recordId} />
    </Suspense>
  ))
}
