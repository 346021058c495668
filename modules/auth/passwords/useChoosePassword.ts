import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { awaitsCode } from '~/packages/core/identity/awaitsCode'
import { backendClient } from '~/packages/db/backendClient'
import { savePassword } from '~/modules/auth/services/passwords/savePassword'

const { auth } = backendClient

/** Sets a new password with a mailed link, which is good for one sign-in. Who has an authenticator is asked for its code. */
export function useChoosePassword(token: string) {
  const [isLinkSpent, setLinkSpent] = useState(false)
  const { mutate, ...choice } = useMutation({
    mutationFn: async (password: string): Promise<'needs code' | 'done'> => {
      if (!isLinkSpent) {
        const { error } = await auth.verifyOtp({ token_hash: token, type: 'recovery' })
        if (error) throw error
        setLinkSpent(true)
      }
      const { data } = await auth.getSession()
      if (awaitsCode(data.session)) return 'needs code'
      await savePassword(password)
      return 'done'
    },
    meta: { tellsFailure: true },
  })
  return { ...choice, choosePassword: mutate }
}
