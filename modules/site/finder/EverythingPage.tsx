/*
 * Lets a visitor search all that the products do, and ask for what is missing. The typed question
 * is trimmed and deferred, then ranked against the catalogue of the current language. Without a
 * question the features stand under their categories; with one there are either the entries found
 * or a button that carries the question into the request form below.
 */
import { useDeferredValue, useMemo, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FeatureRequestForm } from '~/modules/site/services/forms/FeatureRequestForm'
import { PagePart, PageTop } from '~/modules/site/services/frame/PageTop'
import { SiteLink } from '~/modules/site/services/SitePlace'
import { Button } from '~/shared/ui/Button'
import { SearchField } from '~/shared/ui/SearchField'
import { categoriesIn, findEntries, readCatalogue, type CatalogueEntry } from './catalogue'

export function EverythingPage() {
  const { t } = useTranslation('site')
  const [question, setQuestion] = useState('')
  // Typing stays quick because React may show the earlier results until the new ones are ready.
  // Blanks alone count as no question.
  const asked = useDeferredValue(question.trim())
  const catalogue = readCatalogue()
  // `readCatalogue` returns the same array for a language each time, so the search runs again only
  // for another question or language.
  const found = useMemo(() => findEntries(catalogue, asked), [catalogue, asked])
  const [missing, setMissing] = useState('')
  return (
    <>
      <PageTop
        title={t('pages.everything.title', 'Can it do that?')}
        text={t('pages.everything.text', 'Ask in your own words, and see which product does it.')}
      >
        <div className="w-full max-w-read">
          <SearchField
            size="lg"
            label={t('pages.everything.ask', 'What do you need?')}
            value={question}
            onChange={setQuestion}
          />
        </div>
      </PageTop>
      <div aria-live="polite" className="site-edge border-t bg-card py-12">
        {asked === '' ? (
          categoriesIn(catalogue).map((category) => (
            <section key={category} className="grid gap-x-16 border-b py-8 last:border-0 md:grid-cols-[1fr_2fr]">
              <h2 className="site-name">{category}</h2>
              <Found entries={catalogue.filter((entry) => entry.category === category && !entry.text)} />
            </section>
          ))
        ) : found.length > 0 ? (
          <Found entries={found} />
        ) : (
          <>
            <p className="site-text mb-4">
              {t('pages.everything.none', 'Nothing like that yet. Tell us below what you are missing.')}
            </p>
            <Button
              size="lg"
              onClick={() => {
                // The question is also the key of the form, so another one mounts a new form with
                // it filled in, and what was typed there before is lost. The same question again
                // leaves the form as it is.
                setMissing(asked)
                document.getElementById('wish')?.scrollIntoView()
              }}
            >
              {t('pages.everything.askForIt', 'Request it')}
            </Button>
          </>
        )}
      </div>
      <PagePart id="wish" title={t('pages.everything.wish', 'Something missing?')}>
        <FeatureRequestForm key={missing} missing={missing} />
      </PagePart>
    </>
  )
}

/**
 * Features have no text and show their name alone. The key includes the category because two
 * products may have a feature of the same name.
 */
const Found = ({ entries }: { entries: CatalogueEntry[] }) => (
  <ul>
    {entries.map(({ name, text, category, path }) => (
      <li key={`${category} ${name}`} className="py-2">
        <SiteLink to={path} className="text-lg font-medium hover:underline">
          {name}
        </SiteLink>
        {text && <p className="text-lg text-muted-foreground">{text}</p>}
      </li>
    ))}
  </ul>
)
