import { useEffect, useEffectEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBlocker, useLocation, type Location } from 'react-router'
import { ConfirmDialog } from './ConfirmDialog'
import { useUnloadQuestion } from './useUnloadQuestion'

type Props = {
  isChanged: boolean
  isSaving?: boolean
  /** What in the address names the part of the page that holds the work, such as its tab; with spaces between several. */
  part?: string
  /** They are given up. */
  onLeave?: () => void
}

type Work = { isLostBetween: (now: Location, next: Location) => boolean; giveUp: () => void }

/** All of the page: the router asks only the form that came last. */
const unsaved = new Set<Work>()

/** Asks before somebody leaves a page, or its window, whose changes are not saved. */
export function LeaveQuestion({ isChanged, isSaving = false, part, onLeave }: Props) {
  const { t } = useTranslation('common')
  const partOf = ({ search }: Location) =>
    part
      ?.split(' ')
      .map((name) => new URLSearchParams(search).get(name))
      .join()
  const isLostBetween = useEffectEvent(
    (now: Location, next: Location) =>
      isChanged && !isSaving && (now.pathname !== next.pathname || partOf(now) !== partOf(next)),
  )
  const giveUp = useEffectEvent(() => onLeave?.())
  useEffect(() => {
    const own: Work = { isLostBetween: (now, next) => isLostBetween(now, next), giveUp: () => giveUp() }
    unsaved.add(own)
    return () => void unsaved.delete(own)
  }, [])
  const lostOnes = (now: Location, next: Location) => [...unsaved].filter((work) => work.isLostBetween(now, next))
  const leaving = useBlocker(({ currentLocation, nextLocation }) => lostOnes(currentLocation, nextLocation).length > 0)
  const here = useLocation()
  useUnloadQuestion(isChanged)
  return (
    <ConfirmDialog
      isOpen={leaving.state === 'blocked'}
      title={t('leaveTitle', 'Leave without saving?')}
      text={t('leaveText', 'Your changes on this page will be lost.')}
      action={t('leave', 'Leave')}
      onConfirm={() => {
        if (leaving.location) for (const work of lostOnes(here, leaving.location)) work.giveUp()
        leaving.proceed?.()
      }}
      onClose={() => leaving.reset?.()}
    />
  )
}
