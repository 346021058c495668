/*
 * Runs the business profile wizard: a website step, the questions, and a closing step that saves.
 * The state lives in useWizard, and the components here read its current step and facts and call
 * its actions. Each step is mounted under its own key, so local input and click tracking start
 * afresh when the step changes. The closing step compares the answers with workspace and personal
 * settings, offers corrections, and then starts the save.
 */
import { colon } from '~/packages/core/languages/colon'
import { ArrowLeft, Flame, TriangleAlert } from 'lucide-react'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { Navigate } from 'react-router'
import { estimateBrainProgress } from '~/modules/knowledge/services/profile/answers'
import { countryFact } from '~/modules/knowledge/services/profile/factText'
import { type ConsistencyWarning, consistencyWarnings } from '~/modules/knowledge/profile/prefill'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useProfile } from '~/packages/core/people/useProfile'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { AnimatedCounter } from '~/shared/ui/AnimatedCounter'
import { Button } from '~/shared/ui/Button'
import { Page } from '~/shared/ui/Page'
import { Progress } from '~/shared/ui/Progress'
import { QueryView } from '~/shared/ui/QueryView'
import { Tag } from '~/shared/ui/Tag'
import { questions } from './questions'
import { QuestionStep } from './QuestionStep'
import { useWizard, type Wizard } from './useWizard'
import { WebsiteStep } from './WebsiteStep'

/**
 * Both screens are the same component and differ only in the flag that is passed to useWizard.
 */
export const CompleteSetupScreen = () => <WizardScreen asksAll={false} />
export const UpdateSetupScreen = () => <WizardScreen asksAll />

/** One question at a time, until the AI knows the business. */
function WizardScreen({ asksAll }: { asksAll: boolean }) {
  const { t } = useTranslation('profile')
  const wizard = useWizard(asksAll)
  const { canAccess, isLoading } = useModuleAccess()
  // Access is judged only after loading, since otherwise someone with the right could be sent away
  // too early. Replacing the history entry keeps the browser's Back button from returning here and
  // being redirected again.
  if (!isLoading && !canAccess('knowledge', 'contribute')) return <Navigate to="/intelligence/brain" replace />
  return (
    <Page title={t('nav:businessProfile', 'Business profile')} width="form">
      <QueryView query={wizard.query} errorTitle={t('failed', 'The business profile could not be loaded')}>
        {() => <Step wizard={wizard} />}
      </QueryView>
    </Page>
  )
}

function Step({ wizard }: { wizard: Wizard }) {
  const { t, i18n } = useTranslation('profile')
  const { step, facts, answered, points, streak, back, skip, answer } = wizard
  // Undefined for the website and end steps, which are not in the list. The question text and the
  // skip button below depend on it.
  const question = questions.find(({ id }) => id === step)
  // They count up from what they were.
  const [counted, setCounted] = useState({ from: points, to: points })
  // Setting state during render makes React render again at once, before the children show the old
  // numbers. If points go from 100 to 150, the pair changes from 100 and 100 to 100 and 150. The
  // comparison then holds, which ends the repetition.
  if (counted.to !== points) setCounted({ from: counted.to, to: points })
  // A value in percent, used as it is in the text and divided by 100 for the bar.
  const percent = estimateBrainProgress(answered, facts, 95, step === 'end')
  const title =
    step === 'website'
      ? t('websiteTitle', 'Shall we look at your website first?')
      : step === 'end'
        ? t('endTitle', 'That is all')
        : question && t(question.label.key, question.label.english)
  return (
    <div className="py-4">
      <div className="flex items-center gap-3 text-xs text-muted-foreground">
        <span className="tnum shrink-0">{t('percent', '{{percent}}% complete', { percent })}</span>
        <Progress label={t('progress', 'Progress')} value={percent / 100} />
        <span className="shrink-0">
          <AnimatedCounter {...counted} duration={600} suffix=" XP" />
        </span>
        {streak >= 3 && (
          <span className="flex shrink-0 items-center gap-0.5 text-orange-text">
            <Flame size={14} aria-hidden />
            {streak.toLocaleString(i18n.language)}
          </span>
        )}
      </div>
      <Answers wizard={wizard} />
      <h2 className="heading mt-8 text-2xl">{title}</h2>
      {question?.text && <p className="mt-1 text-muted-foreground">{t(question.text.key, question.text.english)}</p>}
      <OwnClicks key={step}>
        {step === 'website' && <WebsiteStep known={facts} onDone={answer} onSkip={skip} />}
        {question && <QuestionStep id={question.id} wizard={wizard} />}
        {step === 'end' && <End wizard={wizard} />}
        <div className="mt-8 flex gap-2 border-t pt-4">
          <Button variant="ghost" icon={ArrowLeft} disabled={!back || wizard.isSaving} onClick={back}>
            {t('back', 'Back')}
          </Button>
          {question && (
            <Button variant="ghost" onClick={skip}>
              {t('skipQuestion', 'Skip this question')}
            </Button>
          )}
        </div>
      </OwnClicks>
    </div>
  )
}

/** The second half of a double click belongs to the question before, and answers nothing here. */
function OwnClicks({ children }: { children: ReactNode }) {
  // A ref is enough because nothing on screen depends on it. The key on this component gives each
  // step a new ref, so it is false again whenever the step changes.
  const isBegun = useRef(false)
  return (
    <div
      className="mt-6"
      onClickCapture={(event) => {
        // The detail of a click event is its count: 1 for a single click, 2 for the second of a
        // double click, 0 when a key triggers the button. A first click or a key press therefore
        // marks the step as begun, and later double clicks pass through.
        if (event.detail < 2) isBegun.current = true
        else if (!isBegun.current) {
          // Both calls are needed. Stopping the event in the capture phase keeps it from the
          // buttons' own handlers, and preventing the default keeps a submit button from sending
          // its form.
          event.preventDefault()
          event.stopPropagation()
        }
      }}
    >
      {children}
    </div>
  )
}

const longestChip = 30
/**
 * Exactly 30 characters stay whole; 31 become the first 30 and an ellipsis.
 */
const shortened = (words: string) => (words.length > longestChip ? `${words.slice(0, longestChip)}…` : words)

/** What was said so far. */
function Answers({ wizard: { facts } }: { wizard: Wizard }) {
  // The order decides what survives the limit of six. With industry, city, customer type and four
  // services there are already seven entries, so the last service and the pricing model are left
  // out.
  const said = [
    facts.industry,
    facts.primary_city,
    facts.customer_type,
    ...(facts.services_offered ?? []),
    facts.pricing_model,
  ]
  // Removes unanswered facts and empty strings before counting, so gaps do not use up places.
  const shown = said.filter((words): words is string => Boolean(words)).slice(0, 6)
  return (
    <ul className="mt-4 flex flex-wrap gap-1.5 empty:hidden">
      {shown.map((words) => (
        <li key={words}>
          <Tag>{shortened(words)}</Tag>
        </li>
      ))}
    </ul>
  )
}

/** Asks where the workspace contradicts itself, then writes what the AI knows. */
function End({ wizard }: { wizard: Wizard }) {
  const { t, i18n } = useTranslation('profile')
  const { currentWorkspace } = useCurrentWorkspace()
  const { profile: person } = useProfile(useUserId())
  // The workspace may be undefined, and the empty object then lets the comparison run with
  // whatever else is known.
  const settings = currentWorkspace?.settings ?? {}
  const details = jsonObject(settings.company_details)
  // An empty legal jurisdiction gives way to the country from the answers. The four names take
  // part only while wizard.isNamed is false; after that they are left out and cannot raise a
  // warning about the name.
  const warnings = consistencyWarnings(
    {
      jurisdiction: jsonText(settings.legal_jurisdiction) || wizard.facts.country,
      addressCountry: jsonText(details.country),
      timezone: person?.timezone ?? undefined,
      ...(!wizard.isNamed && {
        workspaceName: currentWorkspace?.name,
        legalName: jsonText(details.legal_name),
        businessName: person?.business_name ?? undefined,
        company: person?.company ?? undefined,
      }),
    },
    i18n.language,
  )
  // Returns the facts that a click on a value would write, or undefined where no button belongs. A
  // company name can always be taken over. A country can be taken only if its code differs from
  // the current answer, so with 'DE' answered a value that resolves to 'DE' gets no button. Any
  // other field is shown for information only.
  const choose = (field: ConsistencyWarning['field'], value: string) => {
    if (field === 'company_name') return { company_name: value }
    const fact = countryFact(value)
    return field === 'country' && fact.iso_country !== wizard.facts.iso_country ? fact : undefined
  }
  return (
    <div className="grid gap-5">
      {warnings.map(({ field, message, values, suggestion }) => (
        <section key={field} className="rounded-lg border bg-amber-soft p-4 text-sm text-amber-text">
          <h3 className="flex items-center gap-2 font-semibold">
            <TriangleAlert size={16} aria-hidden />
            {t(message.key, message.english)}
          </h3>
          <ul className="mt-2">
            {values.map(({ source, value }) => (
              <li key={source.key}>
                {t(source.key, source.english)}
                {colon()}
                <b className="me-2 font-medium">{value}</b>
                {choose(field, value) && (
                  <Button variant="link" size="xs" onClick={() => wizard.correct(choose(field, value) ?? {})}>
                    {t('useThis', 'Use this')}
                  </Button>
                )}
              </li>
            ))}
          </ul>
          <p className="mt-2">{t(suggestion.key, suggestion.english)}</p>
        </section>
      ))}
      <p className="text-muted-foreground">
        {t(
          'endText',
          'Your answers become four pages of the wiki, which the AI reads. You can change them at any time.',
        )}
      </p>
      <div>
        <Button size="lg" variant="primary" loading={wizard.isSaving} onClick={wizard.finish}>
          {t('finish', 'Teach the AI')}
        </Button>
      </div>
      {wizard.isSaving && <Activation />}
    </div>
  )
}

/** What is being done, one after the other. */
function Activation() {
  const { t } = useTranslation('profile')
  const steps = [
    t('activation.identity', 'Setting up business identity...'),
    t('activation.rules', 'Applying compliance frameworks...'),
    t('activation.score', 'Computing intelligence score...'),
    t('activation.saving', 'Saving to Knowledge Base...'),
    t('activation.end', 'Finalizing activation...'),
  ]
  // Counts timer ticks and is not capped itself; the cap is applied when the text is picked.
  const [at, setAt] = useState(0)
  useEffect(() => {
    // The messages advance by the clock, one every 600 ms, and not by reports from the save. The
    // fifth appears after about 2400 ms and stays until the save ends and the parent removes this
    // component.
    const timer = setInterval(() => setAt((now) => now + 1), 600)
    // Without this the interval would go on setting state after the component is gone.
    return () => clearInterval(timer)
  }, [])
  // Holds the last message once the count passes the end: at 7 the index is still 4.
  return <output className="text-sm text-muted-foreground">{steps[Math.min(at, steps.length - 1)]}</output>
}
