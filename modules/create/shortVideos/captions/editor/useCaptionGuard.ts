import { useEffect, useEffectEvent } from 'react'
import { useBlocker } from 'react-router'
import { translations } from '~/packages/core/translations'
import { useFilmGuard } from '~/shared/recording/useFilmGuard'
import { askYesOrNo } from '~/shared/ui/askToConfirm'

/** Asks before somebody leaves captions that are not saved. `save` says whether they are then. */
export function useCaptionGuard(isAtRisk: boolean, save: () => Promise<boolean>): void {
  useFilmGuard(isAtRisk)
  const leaving = useBlocker(isAtRisk)
  const ask = useEffectEvent(async () => {
    const { t } = translations
    const isKept = await askYesOrNo({
      title: t('glinto:captions.keepTitle', 'Save these captions?'),
      text: t('glinto:captions.keepText', 'You find them with the post, and can continue there.'),
      action: t('common:save', 'Save'),
      no: t('glinto:captions.discard', 'Don’t save'),
      danger: false,
    })
    if (isKept === undefined || (isKept && !(await save()))) return leaving.reset?.()
    leaving.proceed?.()
  })
  useEffect(() => {
    if (leaving.state === 'blocked') void ask()
  }, [leaving.state])
}
