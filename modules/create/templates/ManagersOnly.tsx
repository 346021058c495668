import { type ReactNode, useEffect, useEffectEvent } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'
import { useTemplateManagerRole } from './useTemplateManagerRole'

/** A page for those whose task it is to keep the templates in order. Others are led back to the templates. */
export function ManagersOnly({ children }: { children: ReactNode }) {
  const { t } = useTranslation('templates')
  const navigate = useNavigate()
  const { isManager, loading } = useTemplateManagerRole()
  const isClosed = !loading && !isManager
  const leave = useEffectEvent(() => {
    showToast({
      id: 'templates-closed',
      kind: 'info',
      title: t('managersOnly', 'Only those who manage the templates can open that page'),
      text: t('managersOnlyText', 'An administrator can give you this task, under Settings › Team.'),
    })
    void navigate('/create/templates', { replace: true })
  })
  useEffect(() => {
    if (isClosed) leave()
  }, [isClosed])
  return isManager ? children : null
}
