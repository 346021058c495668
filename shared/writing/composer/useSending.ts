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
  /** What stands in it as a field, and nobody has filled. */
  openFields?: (mail: ComposedMail) => string[]
}

/** Sends a mail once, and tells why it did not go out. */
export function useSending({ onRealSend, hasSubject, check, openFields }: Options) {
  const { t, i18n } = useTranslation('writing')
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
    const open = openFields?.(mail) ?? []
    if (open.length > 0) {
      const isMeant = await askToConfirm({
        title: t('composer.openFields', 'Send with empty fields?'),
        text: t('composer.openFieldsText', 'Nothing has filled {{fields}}. It is read as it stands.', {
          fields: new Intl.ListFormat(i18n.language).format(open),
        }),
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
