import { useEffect, useEffectEvent } from 'react'
import { useBlocker } from 'react-router'
import { translations } from '~/packages/core/translations'
import { useFilmGuard } from '~/shared/recording/useFilmGuard'
import { askYesOrNo } from '~/shared/ui/askToConfirm'

type Steps = {
  /** A take goes on once somebody has thought better of it. */
  onAsk: () => void
  keep: () => Promise<void>
  discard: () => Promise<unknown>
}

/** Asks before somebody leaves a take that nobody has kept: by a button, the browser's Back, or the window. */
export function useTakeGuard(isAtRisk: boolean, steps: Steps): void {
  useFilmGuard(isAtRisk)
  const leaving = useBlocker(isAtRisk)
  const ask = useEffectEvent(async () => {
    steps.onAsk()
    const { t } = translations
    const isKept = await askYesOrNo({
      title: t('glinto:recorder.keepTitle', 'Keep this take?'),
      text: t('glinto:recorder.keepText', 'You find it with the post. If you don’t keep it, it is gone.'),
      action: t('glinto:recorder.keep', 'Keep'),
      no: t('glinto:recorder.discard', 'Discard'),
      danger: false,
    })
    if (isKept === undefined) return leaving.reset?.()
    try {
      await (isKept ? steps.keep() : steps.discard())
    } catch (error) {
      // Else nobody would be asked again, nor get away.
      leaving.reset?.()
      throw error
    }
    leaving.proceed?.()
  })
  useEffect(() => {
    if (leaving.state === 'blocked') void ask()
  }, [leaving.state])
}
