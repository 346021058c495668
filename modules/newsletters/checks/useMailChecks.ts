import type { Component, Editor } from 'grapesjs'
import { inlineStyles, mailDocument } from '~/modules/newsletters/content/mailHtml'
import { useNewsletter } from '~/modules/newsletters/screen/newsletterEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { styleSheetOf } from '~/shared/builder/pages/styleSheetOf'
import { useObservable } from '~/shared/editor/observable'
import { checkAccessibility } from './checkAccessibility'
import { checkDeliverability, type Issue } from './checks'

/** The mail as it is sent, with its parts by their ids. */
function builtMarkup(builder: Editor): string {
  const markup = builder.getWrapper()?.getInnerHTML({
    attributes: (part: Component, attributes: object) => ({ ...attributes, id: part.getId() }),
  })
  return inlineStyles(markup ?? '', styleSheetOf(JSON.parse(JSON.stringify(builder.Css.getRules()))))
}

/** What the checks find in the mail as it is now. */
export function useMailChecks(): { deliverability: Issue[]; accessibility: Issue[] } {
  const { i18n } = useTranslation('newsletter')
  const mail = useNewsletter()
  const builder = useObservable(mail.builder)
  useObservable(mail.changes)
  const { facts } = useObservable(mail.content)
  const html = mailDocument(mail.read(), i18n.language)
  const shown = builder ? builtMarkup(builder) : html
  const page = new DOMParser().parseFromString(
    `<!doctype html><html lang="${escapeMarkup(i18n.language)}"><head><title>${escapeMarkup(facts.subject)}</title></head><body>${shown}</body></html>`,
    'text/html',
  )
  return {
    deliverability: checkDeliverability({ html, page, subject: facts.subject }),
    accessibility: checkAccessibility({ page }),
  }
}
