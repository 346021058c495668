import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { missingConnection } from '~/packages/db/missingConnections'
import { mendErrors } from '~/shared/ui/mending'
import { showToast } from '~/shared/ui/showToast'
import { agreeAt } from './agreeAt'

/** Wherever a page tells that a service is not connected, those who may connect it can do so there. */
export function useOfferConnections() {
  const { t } = useTranslation('common')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const { isAdmin } = useUserRole()
  useEffect(
    () =>
      mendErrors(({ title, text }) => {
        const asked = missingConnection(text) ?? missingConnection(title)
        if (!asked || (asked.owner === 'workspace' && !isAdmin)) return undefined
        const connect = async () => {
          const isConnected = await agreeAt(asked.service, workspaceId, asked.owner)
          if (!isConnected) return
          await queryClient.invalidateQueries()
          showToast({ title: t('nowConnected', 'Connected. Try again') })
        }
        return {
          label: t('connect', 'Connect'),
          // What is connected by a key has its form there.
          onClick: () =>
            void connect().catch(() =>
              navigate(asked.owner === 'person' ? '/settings/my-connections' : '/settings/connections'),
            ),
        }
      }),
    [t, workspaceId, queryClient, navigate, isAdmin],
  )
}
