import { useMemo } from 'react'
import { MailFrame } from '~/modules/mail/services/MailFrame'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { cleanMail, frameDocument } from './mailBody'

/** An earlier message as it goes along. Its pictures stay held back: fetching them would tell its sender. */
export function QuotedMail({ html }: { html: string }) {
  const { t } = useTranslation('comms')
  const quoteLabel = t('showQuote', 'Show quoted text')
  const document = useMemo(
    () => frameDocument(cleanMail(html, { areShown: false, own: {} }).html, false, quoteLabel),
    [html, quoteLabel],
  )
  return <MailFrame title={t('quote.title', 'Earlier message')} document={document} />
}
