import { useTranslation } from '~/packages/core/languages/useTranslation'

const items = ['begin', 'bring', 'leave'].map((name) => ({
  headingKey: `homepageNarrative.${name}Heading`,
  bodyKey: `homepageNarrative.${name}Body`,
}))
const headings = ['Begin with one thing', 'Bring what you have', 'Take it along']
const bodies = [
  'Send an invoice, or invite a colleague to a chat. The other parts wait until you want them.',
  'Customers, products, files and opening balances come in from files and other services. You see what fits before it does.',
  'Your lists and documents can be downloaded in common formats, whenever you like.',
]

/** What people want to know before they begin. */
export function HomeNarrativeSections() {
  const { t } = useTranslation('site')
  return (
    <div className="site-edge grid gap-10 border-t bg-card py-16 lg:grid-cols-3">
      {items.map(({ headingKey, bodyKey }, index) => (
        <section key={headingKey} aria-labelledby={`hn-heading-${index}`}>
          <h2 id={`hn-heading-${index}`} className="site-name">
            {t(headingKey, headings[index])}
          </h2>
          <p className="site-text mt-2 text-muted-foreground">{t(bodyKey, bodies[index])}</p>
        </section>
      ))}
    </div>
  )
}
