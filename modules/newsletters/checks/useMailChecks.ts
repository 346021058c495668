import type { Component, Editor } from 'grapesjs'
import { createContext, useEffect, useState } from 'react'
import { inlineStyles, mailDocument } from '~/modules/newsletters/content/mailHtml'
import type { MailFacts } from '~/modules/newsletters/content/newsletter'
import { useNewsletter } from '~/modules/newsletters/screen/newsletterEditor'
import { useTextsReady } from '~/packages/core/languages/useTextsReady'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { drawDesignedMail, leavePlace } from '~/packages/core/marketing/designedMail'
import { usePostalAddress } from '~/packages/core/marketing/usePostalAddress'
import type { OpenPages } from '~/shared/builder/pages/openPages'
import { styleSheetOf } from '~/shared/builder/pages/styleSheetOf'
import { checkAccessibility } from './checkAccessibility'
import { checkDeliverability, type Issue } from './checks'

export type MailFindings = {
  deliverability: Issue[]
  accessibility: Issue[]
  /** Something keeps the mail from being sent. A mail that nobody has begun yet is not told so. */
  isUrgent: boolean
}

/** The mail as it is sent, with its parts by their ids. */
function builtMarkup(builder: Editor): string {
  const markup = builder.getWrapper()?.getInnerHTML({
    attributes: (part: Component, attributes: object) => ({ ...attributes, id: part.getId() }),
  })
  return inlineStyles(markup ?? '', styleSheetOf(JSON.parse(JSON.stringify(builder.Css.getRules()))))
}

function checkMail(mail: OpenPages<MailFacts>, language: string, postalAddress: string): MailFindings {
  const builder = mail.builder.get()
  const now = mail.read()
  const html = mailDocument(now, language, postalAddress)
  const ways = { postalAddress, preferences: leavePlace }
  const shown = builder ? drawDesignedMail(builtMarkup(builder), { language, title: now.facts.subject, ways }) : html
  const page = new DOMParser().parseFromString(shown, 'text/html')
  const deliverability = checkDeliverability({ html, page, subject: now.facts.subject })
  const accessibility = checkAccessibility({ page })
  const isCritical = [...deliverability, ...accessibility].some(({ severity }) => severity === 'critical')
  return { deliverability, accessibility, isUrgent: isCritical && Boolean(now.pages[0]?.html) }
}

/** They read the whole mail, which nobody waits for who is typing. */
const rest = 400

/** What the checks find in the mail, shortly after each change. */
export function useMailChecks(): MailFindings | undefined {
  const { i18n } = useTranslation('newsletter')
  const { language } = i18n
  const mail = useNewsletter()
  const postalAddress = usePostalAddress()
  const [found, setFound] = useState<MailFindings>()
  // Findings keep the words that they are given.
  const isReady = [useTextsReady('newsletter'), useTextsReady('builder')].every(Boolean)
  useEffect(() => {
    if (!isReady) return undefined
    const check = () => setFound(checkMail(mail, language, postalAddress))
    let timer = setTimeout(check)
    const later = () => {
      clearTimeout(timer)
      timer = setTimeout(check, rest)
    }
    const stops = [mail.builder, mail.changes, mail.content].map(({ subscribe }) => subscribe(later))
    return () => {
      clearTimeout(timer)
      for (const stop of stops) stop()
    }
  }, [mail, language, postalAddress, isReady])
  return found
}

/** They are read once, for the panel and the dot that leads to it. */
export const MailFindingsContext = createContext<MailFindings | undefined>(undefined)
