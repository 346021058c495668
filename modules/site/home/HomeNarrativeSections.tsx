/*
 * Shows three short texts side by side on wide screens and below each other on narrower ones, each
 * a heading with a paragraph, in the language of the visitor.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'

/** What people want to know before they begin. */
export function HomeNarrativeSections() {
  const { t } = useTranslation('site')
  // Each pair is a heading and its body, in the order shown. The list is made inside the component
  // because `t` comes from the hook. The heading is also the React key and the label of its
  // section, so no two may be the same.
  const sections = [
    [
      t('homepageNarrative.beginHeading', 'Begin with one thing'),
      t(
        'homepageNarrative.beginBody',
        'Send an invoice, or invite a colleague to a chat. The other parts wait until you want them.',
      ),
    ],
    [
      t('homepageNarrative.bringHeading', 'Bring what you have'),
      t(
        'homepageNarrative.bringBody',
        'Customers, products, files and opening balances come in from files and other services. You see what fits before it does.',
      ),
    ],
    [
      t('homepageNarrative.leaveHeading', 'Take it along'),
      t(
        'homepageNarrative.leaveBody',
        'Your lists and documents can be downloaded in common formats, whenever you like.',
      ),
    ],
  ]
  return (
    <div className="site-edge grid gap-10 border-t bg-card py-16 lg:grid-cols-3">
      {sections.map(([heading, body]) => (
        <section key={heading} aria-label={heading}>
          <h2 className="site-name">{heading}</h2>
          <p className="site-text mt-2 text-muted-foreground">{body}</p>
        </section>
      ))}
    </div>
  )
}
