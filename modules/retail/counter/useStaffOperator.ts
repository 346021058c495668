import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { defaultPermissions, permissionsOf, type StaffPermissions } from '~/modules/retail/services/staffPermissions'

export type StaffOperator = {
  id: string
  name: string
  role: string
  roleDisplayName: string
  roleColor: string
  permissions: StaffPermissions
  /** Proves to the backend who sells. */
  session: string
}

/** Who has taken the counter with their PIN. Nothing of it is stored: whoever opens the page types theirs. */
export function useStaffOperator(venueId: string) {
  const { t } = useTranslation('retail')
  const [operator, setOperator] = useState<StaffOperator>()
  const [pinError, setPinError] = useState<string>()
  const [isVerifying, setVerifying] = useState(false)
  const isBusy = useRef(false)

  async function verifyPIN(pin: string): Promise<boolean> {
    if (!venueId || pin.length !== 4 || isBusy.current) return false
    isBusy.current = true
    setVerifying(true)
    setPinError(undefined)
    try {
      const { data } = await backendClient
        .rpc('verify_staff_pin', { p_venue_id: venueId, p_pin: pin })
        .single()
        .throwOnError()
      if (!data.session_id) {
        const minutes = Math.ceil((data.wait_seconds ?? 0) / 60)
        setPinError(
          minutes > 0
            ? t('pin.wait', 'Too many wrong PINs. Try again in {{count}} minutes', {
                count: minutes,
                defaultValue_one: 'Too many wrong PINs. Try again in a minute',
              })
            : t('pin.wrong', 'Incorrect PIN. Try again.'),
        )
        return false
      }
      setOperator({
        id: data.staff_id,
        name: data.name,
        role: data.role,
        roleDisplayName: data.role_display_name ?? data.role,
        roleColor: data.role_color ?? '#6366f1',
        permissions: permissionsOf(data.permissions),
        session: data.session_id,
      })
      return true
    } catch {
      setPinError(t('pin.failed', 'Verification failed. Try again.'))
      return false
    } finally {
      isBusy.current = false
      setVerifying(false)
    }
  }

  return {
    operator,
    effectivePermissions: operator?.permissions ?? defaultPermissions,
    isVerifying,
    pinError,
    verifyPIN,
    clearOperator: () => {
      // Whoever comes next on this device cannot go on with it.
      if (operator) void backendClient.rpc('leave_counter', { p_session_id: operator.session }).then()
      setOperator(undefined)
      setPinError(undefined)
    },
    clearError: () => setPinError(undefined),
  }
}
