import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SetupStepCard } from './SetupStepCard'
import { setupSteps, useSetupChecklist } from './useSetupChecklist'

/** Of the first steps those with customers, above their overview until the last one is done. */
export function CustomerSteps() {
  const { t } = useTranslation('help')
  const { readiness, state } = useSetupChecklist()
  const all = readiness.checks.flatMap(({ id, href, status }) => {
    const step = setupSteps.find((one) => one.id === id)
    return step && href.startsWith('/customers') ? { step, isDone: status === 'complete' } : []
  })
  // What the company has to say before it sells keeps nobody from the first customer: a line is enough.
  const steps = all.filter(({ step }) => step.id !== 'selling')
  const selling = all.find(({ step, isDone }) => step.id === 'selling' && !isDone)?.step
  if (state.dismissed || readiness.state === 'loading' || steps.every(({ isDone }) => isDone)) return null
  const title = t('checklist.customers', 'First steps with customers')
  return (
    <section aria-label={title}>
      <h2 className="mb-2 text-sm font-semibold">{title}</h2>
      <ul className="grid grid-cols-1 gap-3 sm:grid-cols-2 md:gap-4">
        {steps.map(({ step, isDone }) => (
          <li key={step.id}>
            <SetupStepCard step={step} isDone={isDone} />
          </li>
        ))}
      </ul>
      {selling && (
        <p className="mt-3 text-sm text-muted-foreground">
          <Link to={selling.href} className="font-medium text-primary-text hover:underline">
            {t(selling.title.key, selling.title.english)}
          </Link>
          {` · ${t(selling.description.key, selling.description.english)}`}
        </p>
      )}
    </section>
  )
}
