import { useQueryClient } from '@tanstack/react-query'
import type { MouseEvent } from 'react'
import { useNavigate } from 'react-router'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callLink } from '~/shared/ui/contactLinks'
import { showToast } from '~/shared/ui/showToast'
import { callEachOf, type CallTarget, startCall } from './askedCall'
import { assignedNumbersQuery } from './phoneNumbers'

const isPhone = () => window.matchMedia('(pointer: coarse)').matches

/**
 * Calls from the browser where the person has a number. On a phone without one the phone itself does; elsewhere they read what is
 * missing. In a workspace that has switched the phone off, the device does whatever it does with a number.
 */
export function useCallFromList() {
  const { t } = useTranslation('calls')
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const { isAppEnabled } = useModuleAccess()
  const isOffered = isAppEnabled('phone')

  async function withNumber(call: () => void, otherwise?: string) {
    if (!isOffered) return otherwise && window.location.assign(otherwise)
    // The phone says that calls need a connection.
    if (!onlineMonitor.online) return call()
    const numbers = await queryClient.fetchQuery(assignedNumbersQuery(workspaceId, userId)).catch(() => undefined)
    if (!numbers || numbers.length > 0) return call()
    if (otherwise && isPhone()) return window.location.assign(otherwise)
    showToast({
      kind: 'error',
      title: t('i18n.noPhoneNumberAssigned', 'No phone number assigned'),
      text: t('contactsList.assignPhoneFirst', 'Assign a phone number in Settings before making calls.'),
      action: {
        label: t('contactsList.openCallSettings', 'Open Call Settings'),
        onClick: () => void navigate('/customers/calls?openCallSettings=1'),
      },
    })
  }

  const callOne = (target: CallTarget) => void withNumber(() => startCall(target), callLink(target.phone))
  return {
    isOffered,
    callOne,
    startCallFromList: (target: CallTarget) => (event: MouseEvent) => {
      event.preventDefault()
      // The row below would open.
      event.stopPropagation()
      callOne(target)
    },
    callEach: (list: CallTarget[]) => void withNumber(() => callEachOf(list)),
  }
}
