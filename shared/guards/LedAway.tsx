import { useEffect, useEffectEvent } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { useNavigationSections } from '~/shared/nav/useNavigationSections'
import { showToast } from '~/shared/ui/showToast'

type Props = {
  to: string
  /** For the console: which guard refused, and what it knew. */
  warning?: [message: string, facts: object]
}

/** In place of a page that the person may not see: leads elsewhere, and says why. */
export function LedAway({ to, warning }: Props) {
  const { t } = useTranslation('nav')
  const navigate = useNavigate()
  const { page } = useNavigationSections()
  const leave = useEffectEvent(() => {
    if (warning) console.warn(...warning)
    void navigate(to, { replace: true })
    const isForAdmins = page?.minRole === 'admin' || page?.minRole === 'owner'
    const name = page ? t(page.label.key, page.label.english) : t('thisPage', 'This page')
    showToast({
      kind: 'info',
      title: t('closed', 'You do not have access to {{page}}', { page: name }),
      text: isForAdmins
        ? t('closedForAdmins', 'Only administrators of this workspace can open it.')
        : page?.minRole === 'operator'
          ? t('closedForOperators', 'Only the people who run the platform can open it.')
          : t('closedWhy', 'An administrator of this workspace can give you access.'),
    })
  })
  useEffect(() => leave(), [])
  return null
}
