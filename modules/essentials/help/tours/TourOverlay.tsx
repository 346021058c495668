/*
 * Shows the current step of a running tour: the page dimmed around the target, a ring on it and a
 * card beside it. The step is read from the shared `tourRun`; the buttons and dots call its
 * functions, and the overlay draws again from what they changed. The target is found by its
 * `data-tour` attribute and measured on every frame, so the card follows scrolling and layout. A
 * target that stays away makes the tour move on by itself.
 */
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { Kbd } from '~/shared/ui/Kbd'
import { PopoverAt } from '~/shared/ui/PopoverAt'
import { SpotlightBackdrop, SpotlightRing, StepDots } from './Spotlight'
import { ThemedVideo } from './ThemedVideo'
import { advanceTour, goBackInTour, goToStep, leaveTour, tourRun } from './tourRun'

/** A page that was just opened may still be fetching what the step is about. */
const patience = 4000

/**
 * Several elements may carry the same name, for instance in a wide and a narrow layout. One that
 * is not displayed measures 0 by 0 and is passed over.
 */
const placeOf = (target: string): DOMRect | undefined =>
  [...document.querySelectorAll(`[data-tour="${target}"]`)]
    .map((element) => element.getBoundingClientRect())
    .find(({ width, height }) => width > 0 && height > 0)

/**
 * Each measurement is a new object, so the numbers are compared; otherwise every frame would
 * render again. Two missing places count as the same.
 */
const isSame = (one: DOMRect | undefined, other: DOMRect | undefined) =>
  one?.x === other?.x && one?.y === other?.y && one?.width === other?.width && one?.height === other?.height

/** Where an element is, for as long as it moves along with its page. */
function usePlaceOf(target: string, onMissing: () => void): DOMRect | undefined {
  // `onMissing` must stay the same function between renders, as `advanceTour` does. A new one
  // would restart the effect, and the wait with it.
  const [place, setPlace] = useState<DOMRect>()
  useEffect(() => {
    const started = performance.now()
    document.querySelector(`[data-tour="${target}"]`)?.scrollIntoView({ block: 'nearest' })
    let frame = 0
    const look = () => {
      const next = placeOf(target)
      setPlace((before) => (isSame(before, next) ? before : next))
      // The time runs from the start of the step, not from the last sighting: a target that
      // vanishes after 10 seconds is skipped at once. Returning here also ends the loop.
      if (!next && performance.now() - started > patience) return onMissing()
      frame = requestAnimationFrame(look)
    }
    look()
    return () => cancelAnimationFrame(frame)
  }, [target, onMissing])
  return place
}

/** One step after the other, each beside what it explains. */
export function TourOverlay() {
  const { steps, stepIndex, runTotal, runPosition } = useObservable(tourRun)
  const { t } = useTranslation('help')
  const step = steps[stepIndex]
  const place = usePlaceOf(step?.target ?? '', advanceTour)
  // While the target is still awaited, the page is not dimmed either.
  if (!step || !place) return null
  const title = t(step.title.key, step.title.english)
  // Several tours can run in a row: at the end of the first of three the button still says “Next”.
  const isLast = stepIndex === steps.length - 1 && runPosition === runTotal
  return (
    <>
      <SpotlightBackdrop rect={place} />
      <SpotlightRing rect={place} />
      <PopoverAt key={step.target} place={place} label={title} onClose={leaveTour}>
        {step.film && (
          <span className="-mx-4 -mt-4 mb-4 block overflow-hidden rounded-t-lg border-b">
            <ThemedVideo lightSrc={`${step.film}-light.webm`} darkSrc={`${step.film}-dark.webm`} />
          </span>
        )}
        <StepDots
          total={steps.length}
          current={stepIndex}
          onSelect={goToStep}
          getStepLabel={(number) => t('tours.step', '{{number}} of {{count}}', { number, count: steps.length })}
        />
        <h2 className="heading mt-2 text-base">{title}</h2>
        <p className="mt-1 text-muted-foreground">{t(step.text.key, step.text.english)}</p>
        {step.shortcut && (
          <p className="mt-2 pointer-coarse:hidden">
            <Kbd keys={step.shortcut} />
          </p>
        )}
        <div className="mt-4 flex items-center gap-2">
          <span className="flex-1">
            <Button variant="ghost" onClick={leaveTour}>
              {t('tours.leave', 'Leave')}
            </Button>
          </span>
          {stepIndex > 0 && <Button onClick={goBackInTour}>{t('common:back', 'Back')}</Button>}
          <Button variant="primary" onClick={advanceTour} autoFocus>
            {isLast ? t('tours.getStarted', 'Get Started') : t('common:next', 'Next')}
          </Button>
        </div>
      </PopoverAt>
    </>
  )
}
