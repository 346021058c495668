import { useState } from 'react'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import type { ComposedMail } from './composedMail'

type Options = {
  onRealSend: ((mail: ComposedMail, at?: Date) => Promise<unknown>) | undefined
  hasSubject: boolean
  /** The mail as it is, or nothing while it cannot go out. */
  check: () => ComposedMail | undefined
}

/** Sends a mail once, and tells why it did not go out. */
export function useSending({ onRealSend, hasSubject, check }: Options) {
  const { t } = useTranslation('writing')
  const [isSending, setSending] = useState(false)
  const [failure, setFailure] = useState<string>()
  const send = async (at?: Date) => {
    if (!onRealSend || isSending) return
    const mail = check()
    if (!mail) return
    if (!hasSubject) {
      const isMeant = await askToConfirm({
        title: t('composer.noSubject', 'Send without a subject?'),
        text: t('composer.noSubjectText', 'Emails without one are easily overlooked.'),
        action: t('composer.send', 'Send'),
        danger: false,
      })
      if (!isMeant) return
    }
    setSending(true)
    setFailure(undefined)
    try {
      await onRealSend(mail, at)
    } catch (error) {
      const offline = t('composer.offline', 'You are offline. What you typed is still here')
      setFailure(isNetworkFailure(error) ? offline : error instanceof Error ? error.message : String(error))
    }
    setSending(false)
  }
  return { isSending, failure, send }
}
