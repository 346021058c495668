import { useState } from 'react'
import { callSmsGateway, type SmsAction } from './smsGateway'

/** Texts guests and checks their numbers. What fails answers null, and `error` says why. */
export function useSmsGateway() {
  const [isLoading, setLoading] = useState(false)
  const [error, setError] = useState<string | null>(null)
  const call = async (action: SmsAction): Promise<unknown> => {
    setLoading(true)
    setError(null)
    try {
      return await callSmsGateway(action)
    } catch (failure) {
      setError((failure instanceof Error && failure.message) || 'Unknown error')
      return null
    } finally {
      setLoading(false)
    }
  }
  return {
    isLoading,
    error,
    send: (to: string, body: string, from?: string) =>
      call({ action: 'send', params: { to, body, ...(from && { from }) } }),
    sendVerification: (to: string, channel = 'sms') => call({ action: 'send-verification', params: { to, channel } }),
    verifyCode: (to: string, code: string) => call({ action: 'verify-code', params: { to, code } }),
  }
}
