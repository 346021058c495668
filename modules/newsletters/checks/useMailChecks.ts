import { mailDocument } from '~/modules/newsletters/content/mailHtml'
import { useNewsletter } from '~/modules/newsletters/screen/newsletterEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { useObservable } from '~/shared/editor/observable'
import { checkAccessibility } from './checkAccessibility'
import { checkDeliverability, type Issue } from './checks'

/** What the checks find in the mail as it is now. */
export function useMailChecks(): { deliverability: Issue[]; accessibility: Issue[] } {
  const { i18n } = useTranslation('newsletter')
  const mail = useNewsletter()
  const builder = useObservable(mail.builder)
  useObservable(mail.changes)
  const { facts } = useObservable(mail.content)
  const html = mailDocument(mail.read(), i18n.language)
  const shown = builder?.getWrapper()?.getEl()?.innerHTML ?? html
  const page = new DOMParser().parseFromString(
    `<!doctype html><html lang="${escapeMarkup(i18n.language)}"><head><title>${escapeMarkup(facts.subject)}</title></head><body>${shown}</body></html>`,
    'text/html',
  )
  return {
    deliverability: checkDeliverability({ html, page, subject: facts.subject }),
    accessibility: checkAccessibility({ page }),
  }
}
