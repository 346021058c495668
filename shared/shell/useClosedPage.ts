import { useEffect, useEffectEvent } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import type { Text } from '~/packages/core/text'
import { showToast } from '~/shared/ui/showToast'

/** Leads Home from a page that the person may not see, and says why. */
export function useClosedPage(closed: { label: Text } | undefined) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const leave = useEffectEvent((entry: { label: Text }) => {
    void navigate('/home', { replace: true })
    showToast({
      kind: 'info',
      title: t('nav:closed', '{{page}} is not open to you', { page: t(entry.label.key, entry.label.english) }),
      text: t('nav:closedWhy', 'An administrator of this workspace can give you access.'),
    })
  })
  useEffect(() => {
    if (closed) leave(closed)
  }, [closed])
}
