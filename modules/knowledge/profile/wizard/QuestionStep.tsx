/*
 * Renders the input for one wizard question and hands the result to wizard.answer as an object of
 * facts. Three questions have forms of their own, while the rest share a list of options with an
 * optional free text field. Each form copies the current facts into local state when it mounts,
 * and passes its input on only when it is submitted or an option is chosen. Later changes to the
 * facts do not reach that state, so the parent has to mount the component anew for each question.
 */
import { useEffect, useState } from 'react'
import { complianceGroups, fillQuestionOptions, validateAnswer } from '~/modules/knowledge/services/profile/answers'
import { countryCode, countryOptions } from '~/packages/core/countries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { classes } from '~/shared/ui/classes'
import { Combobox } from '~/shared/ui/Combobox'
import { TagInput } from '~/shared/ui/TagInput'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { StarRating } from './StarRating'
import { choicesOf, ownAnswer, type QuestionId } from './questions'
import type { Wizard } from './useWizard'

type Props = { id: QuestionId; wizard: Wizard }

/** The answer to one question, by a click where that is enough. */
export function QuestionStep({ id, wizard }: Props) {
  if (id === 'place') return <Place wizard={wizard} />
  if (id === 'offer') return <Offer wizard={wizard} />
  if (id === 'rules') return <Rules wizard={wizard} />
  return <Choices id={id} wizard={wizard} />
}

/** Keys 1 to 9 choose, too. */
function Choices({ id, wizard: { facts, answer } }: Props) {
  const { t } = useTranslation('profile')
  const own = ownAnswer[id]
  // Labels are translated first, so fillQuestionOptions works with the facts on words in the
  // reader's language. A question without an entry in choicesOf yields an empty list.
  const options = fillQuestionOptions(
    (choicesOf[id] ?? []).map((one) => ({ ...one, label: t(one.words.key, one.words.english) })),
    facts,
  )
  // An option counts as chosen when every fact it would set already has that very value. The
  // comparison is strict, so a list would match only if it were the same array. The cast merely
  // lets the type checker accept any name as a key.
  const isChosen = (set: object) => Object.entries(set).every(([name, value]) => facts[name as 'industry'] === value)
  const hasChosen = options.some(({ set }) => isChosen(set))
  // Maps question ids to the fact each one fills, because the two are named differently. An id
  // that is not listed here starts with an empty text field.
  const current = {
    industry: facts.industry,
    customers: facts.customer_type,
    pricing: facts.pricing_model,
    voice: facts.brand_voice,
  }
  // An answer that matches no option must have been put in words, so it reappears in the text
  // field. If an option matches, the field stays empty and the option is highlighted instead.
  const [typed, setTyped] = useState(hasChosen ? '' : (current[id as keyof typeof current] ?? ''))
  // Formality is kept at twice the number of stars. The default 5 shows as Math.round(2.5), which
  // is 3 stars, but stays 5 unless a star is clicked; clicking the third star makes it 6.
  const [formality, setFormality] = useState(facts.formal_level ?? 5)
  const [isTried, setTried] = useState(false)
  // Clicks, keys and typed answers all pass through here, so the voice answer carries its
  // formality whichever way it is given. For other questions the spread of false adds nothing.
  const give = (set: object) => answer({ ...set, ...(id === 'voice' && { formal_level: formality }) })
  // There is no dependency list on purpose of freshness: the listener is replaced after every
  // render, so it sees the current options and formality. With an empty list it would keep those
  // of the first render.
  useEffect(() => {
    const press = (event: KeyboardEvent) => {
      const isTyping = event.target instanceof HTMLElement && event.target.matches('input, textarea')
      // '1' gives index 0 and '9' gives index 8. '0' becomes -1 and a letter becomes NaN, and
      // neither finds an option.
      const option = options[Number(event.key) - 1]
      // A digit typed into a field is text, not a choice. Ignoring repeats keeps a held key from
      // answering the following questions as well, and keys with a modifier are left to shortcuts
      // such as Ctrl+1.
      if (!isTyping && !event.repeat && option && !event.metaKey && !event.ctrlKey && !event.altKey) give(option.set)
    }
    window.addEventListener('keydown', press)
    return () => window.removeEventListener('keydown', press)
  })
  // Nothing is reported before the first submit. After that the text is checked again on every
  // render, so the message goes away as soon as the input is valid.
  const problem = isTried ? validateAnswer(typed, 'text') : undefined
  return (
    <div className="grid gap-5">
      {id === 'voice' && (
        <StarRating
          label={t('formality', 'How formal, from one star to five')}
          value={Math.round(formality / 2)}
          onChange={(stars) => setFormality(stars * 2)}
        />
      )}
      <ul className="grid gap-2 sm:grid-cols-2">
        {options.map(({ label, set, icon: Icon }, index) => (
          <li key={label}>
            <button
              type="button"
              aria-pressed={isChosen(set)}
              onClick={() => give(set)}
              className={classes(
                'flex min-h-12 w-full items-center gap-3 rounded-lg border bg-card px-4 py-2.5 text-start text-sm font-medium transition-colors duration-fast hover:bg-hover',
                isChosen(set) && 'border-primary bg-primary-soft',
              )}
            >
              <span aria-hidden className="tnum w-4 text-xs text-subtle-foreground">
                {index < 9 ? index + 1 : ''}
              </span>
              {Icon && <Icon size={20} aria-hidden className="shrink-0 text-purple-text" />}
              {label}
            </button>
          </li>
        ))}
      </ul>
      {own && (
        <form
          noValidate
          className="flex items-end gap-2"
          onSubmit={(event) => {
            event.preventDefault()
            setTried(true)
            // The text is validated afresh because setTried takes effect only in the next render,
            // so problem may still be undefined here. Surrounding spaces are dropped before the
            // answer is built.
            if (!validateAnswer(typed, 'text')) give(own(typed.trim()))
          }}
        >
          <div className="min-w-0 flex-1">
            <TextField
              label={t('orType', 'Or in your own words')}
              value={typed}
              onChange={setTyped}
              problem={problem && t(problem.key, problem.english)}
            />
          </div>
          <Button type="submit">{t('next', 'Next')}</Button>
        </form>
      )}
    </div>
  )
}

function Place({ wizard: { facts, answer } }: Pick<Props, 'wizard'>) {
  const { t, i18n } = useTranslation('profile')
  const countries = countryOptions(i18n.language)
  // The operators are || so that an empty code also falls through to a lookup by country name. The
  // result is null when neither gives a code.
  const [code, setCode] = useState<string | null>(facts.iso_country || countryCode(facts.country ?? '') || null)
  const [city, setCity] = useState(facts.primary_city ?? '')
  const [markets, setMarkets] = useState(facts.markets_served ?? [])
  const [isTried, setTried] = useState(false)
  const missing = t('answer.required', 'This field is required')
  return (
    <form
      noValidate
      className="grid gap-4"
      onSubmit={(event) => {
        event.preventDefault()
        setTried(true)
        // Country and city are required, and a city of spaces counts as missing. Markets may stay
        // empty.
        if (!code || !city.trim()) return
        // The stored name is English whatever language the interface uses: 'DE' is saved as
        // 'Germany'. Name and code are written together so that they cannot disagree.
        const country = new Intl.DisplayNames(['en'], { type: 'region' }).of(code) ?? code
        answer({ country, iso_country: code, primary_city: city.trim(), markets_served: markets })
      }}
    >
      <Combobox
        label={t('fields.country', 'Country')}
        options={countries}
        value={code}
        onChange={setCode}
        problem={isTried && !code ? missing : undefined}
      />
      <TextField
        label={t('fields.primary_city', 'City')}
        value={city}
        onChange={setCity}
        problem={isTried && !city.trim() ? missing : undefined}
      />
      <TagInput
        label={t('fields.markets_served', 'Markets Served')}
        placeholder={t('marketsExample', 'Countries or regions in which you sell')}
        value={markets}
        onChange={setMarkets}
      />
      <div>
        <Button type="submit" size="lg" variant="primary">
          {t('next', 'Next')}
        </Button>
      </div>
    </form>
  )
}

function Offer({ wizard: { facts, answer } }: Pick<Props, 'wizard'>) {
  const { t } = useTranslation('profile')
  const [services, setServices] = useState(facts.services_offered ?? [])
  const [products, setProducts] = useState(facts.products_offered ?? [])
  const [description, setDescription] = useState(facts.business_description ?? '')
  const problem = validateAnswer(description, 'textarea', false)
  // One service and one product give 'Services and products', a service alone 'Services'. With
  // both lists empty this says 'Products', but that value never leaves the form because submitting
  // stops first.
  const type = services.length > 0 ? (products.length > 0 ? 'Services and products' : 'Services') : 'Products'
  return (
    <form
      className="grid gap-4"
      onSubmit={(event) => {
        event.preventDefault()
        // The button is disabled only while both lists are empty. A problem with the description
        // leaves it enabled, and this check is what holds the answer back.
        if (services.length + products.length === 0 || problem) return
        answer({
          services_offered: services,
          products_offered: products,
          offering_type: type,
          business_description: description.trim(),
        })
      }}
    >
      <TagInput label={t('fields.services_offered', 'Services Offered')} value={services} onChange={setServices} />
      <TagInput label={t('fields.products_offered', 'Products Offered')} value={products} onChange={setProducts} />
      <Textarea
        label={t('describe', 'Your business in a sentence or two')}
        value={description}
        onChange={setDescription}
        problem={problem && t(problem.key, problem.english)}
      />
      <div>
        <Button type="submit" size="lg" variant="primary" disabled={services.length + products.length === 0}>
          {t('next', 'Next')}
        </Button>
      </div>
    </form>
  )
}

function Rules({ wizard: { facts, answer } }: Pick<Props, 'wizard'>) {
  const { t } = useTranslation('profile')
  // Ticks collect here and reach the facts only with Next. Choosing none is a valid answer and
  // passes an empty list, which differs from skipping the question.
  const [chosen, setChosen] = useState(facts.compliance_frameworks ?? [])
  return (
    <div className="grid gap-5">
      <div className="grid gap-5 sm:grid-cols-2">
        {complianceGroups.map(({ name, frameworks }) => (
          <fieldset key={name.key}>
            <legend className="text-sm font-semibold">{t(name.key, name.english)}</legend>
            <div className="mt-2 grid gap-1.5">
              {frameworks.map(([value, label]) => (
                <Checkbox
                  key={value}
                  label={label}
                  value={chosen.includes(value)}
                  onChange={(isOn) =>
                    setChosen((before) => (isOn ? [...before, value] : before.filter((one) => one !== value)))
                  }
                />
              ))}
            </div>
          </fieldset>
        ))}
      </div>
      <div>
        <Button size="lg" variant="primary" onClick={() => answer({ compliance_frameworks: chosen })}>
          {t('next', 'Next')}
        </Button>
      </div>
    </div>
  )
}
