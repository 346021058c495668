import { Suspense, type ReactNode } from 'react'
import { ErrorBoundary } from '~/shared/errors/ErrorBoundary'
import { WidgetErrorBoundary } from '~/shared/errors/WidgetErrorBoundary'
import { useAllFeatures } from './featureContext'
import { firstPlaces } from './places'
import { isNavItemVisible } from './navItems'
import { useNavVisibility } from './useNavVisibility'

/** What the features offer for a place, as far as this person may see it. */
export function useFeatureParts(place: string) {
  const { parts } = useAllFeatures(!firstPlaces.includes(place))
  const visibility = useNavVisibility()
  return parts.filter((part) => part.place === place && isNavItemVisible(part, visibility))
}

type Props = {
  place: string
  recordId: string
  isQuiet?: boolean
  /** Keeps the room of a quiet part until it is loaded. */
  waiting?: ReactNode
}

/** Draws what other features add to the page of a record, each as it arrives. One that fails takes no other along. */
export function FeatureParts({ place, recordId, isQuiet = false, waiting }: Props) {
  return useFeatureParts(place).map(({ Part, order }, index) => {
    const part = <Part recordId={recordId} />
    return isQuiet ? (
      <QuietPart key={`${order} ${index}`} waiting={waiting}>
        {part}
      </QuietPart>
    ) : (
      <WidgetErrorBoundary key={`${order} ${index}`}>
        <Suspense fallback={null}>{part}</Suspense>
      </WidgetErrorBoundary>
    )
  })
}

/** A number or a button that is simply not there until it is loaded, or when it fails. */
export function QuietPart({ waiting = null, children }: { waiting?: ReactNode; children: ReactNode }) {
  return (
    <ErrorBoundary tag="QuietPart" fallback={() => null}>
      <Suspense fallback={waiting}>{children}</Suspense>
    </ErrorBoundary>
  )
}
